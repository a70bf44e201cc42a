type Options = { color: string; width?: number; height?: number; marginTop?: number; marginBottom?: number };

/** Browsers leave out boxes thinner than a pixel of the screen, but never borders. */
export const KtLine = ({ color, width, height = 0.5, marginTop, marginBottom }: Options) => (
  <div style={{ flex: 'none', width, borderTop: `${height}px solid ${color}`, marginTop, marginBottom }} />
);
