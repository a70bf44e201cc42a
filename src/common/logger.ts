/** The one place for diagnostic output. It is silent in a release build, and never gets a token, password or code. */
const debugBuild = import.meta.env?.DEV ?? false;

const print =
  (method: 'debug' | 'info' | 'warn' | 'error') =>
  (text: string, error?: unknown): void => {
    if (debugBuild) console[method](text, ...(error === undefined ? [] : [error]));
  };

export const logger = {
  debug: print('debug'),
  info: print('info'),
  warning: print('warn'),
  error: print('error'),

  /** A numbered list, one item a line. */
  pList<T>(list: readonly T[], toText: (item: T) => string): void {
    logger.debug(
      list.length
        ? list
            .map((item, i) => `[${i}] ${toText(item)}`)
            .join('\n')
            .trimEnd()
        : '[]',
    );
  },
};
