import { ask, tell } from './messages.ts';

const notice = ask('get-notice');

document.addEventListener('DOMContentLoaded', () => {
  const fill = (id: string, text = '') => {
    const element = document.getElementById(id);
    if (element) element.textContent = text;
  };
  document.documentElement.lang = notice?.lang ?? '';
  fill('title', notice?.title);
  fill('text', notice?.text);
  const buttons = (notice?.buttons ?? []).map((label, choice) => {
    const button = document.createElement('button');
    button.className = choice === 0 ? 'button button-main' : 'button';
    button.textContent = label;
    button.addEventListener('click', () => tell('choose-in-notice', choice));
    return button;
  });
  document.getElementById('buttons')?.append(...buttons);
  // With a large font the buttons may be out of view. Don't scroll the text away to reach them.
  buttons[0]?.focus({ preventScroll: true });
});
