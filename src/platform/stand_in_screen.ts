/**
 * In development: a screen of the phone itself, above the app. Its buttons call `end`, and it goes with the first answer;
 * the app may break it off, which answers `brokenOff`. Its styles find it as `dialog[data-NAME]`.
 */
export function openScreen<Answer>(name: string, html: string, brokenOff: Answer) {
  const screen = document.createElement('dialog');
  screen.innerHTML = html;
  screen.dataset[name] = '';
  let end = (_answer: Answer) => {};
  const result = new Promise<Answer>((resolve) => {
    end = resolve;
  }).finally(() => screen.remove());
  document.body.append(screen);
  screen.showModal();
  return { screen, end, result, breakOff: () => end(brokenOff) };
}
