import type { Dialogs, Question } from './dialogs.types';

/**
 * The page's own dialogs. The browser's `dialog` element keeps the keyboard and screen readers inside and gives the
 * focus back; Escape and a press beside it say no. It follows the page's `color-scheme`, in the app's own colours.
 */
export const dialogs: Dialogs = {
  confirm: (question) => ask({ cancel: 'Cancel', ...question }),
  tell: async (notice) => void (await ask({ ...notice, action: 'OK' })),
};

const style = `
.velmora-dialog { box-sizing: border-box; width: min(320px, calc(100vw - 48px)); padding: 24px; border: 0;
  border-radius: 24px; font: 15px/1.45 Geologica-Regular, system-ui, sans-serif;
  color: light-dark(#1d161c, #f6f0f6); background: light-dark(#ffffff, #2a1f29);
  box-shadow: 0 12px 40px rgb(0 0 0 / 0.35) }
.velmora-dialog::backdrop { background: rgb(0 0 0 / 0.45) }
.velmora-dialog h2 { margin: 0; font: 18px/1.35 Geologica-SemiBold, system-ui, sans-serif; overflow-wrap: anywhere }
.velmora-dialog p { margin: 8px 0 0; white-space: pre-line; overflow-wrap: anywhere;
  color: light-dark(#6b6170, #b7aab7) }
.velmora-dialog form { display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 8px; margin: 20px -8px -8px 0 }
.velmora-dialog button { min-height: 44px; padding: 0 16px; border: 0; border-radius: 22px;
  font: 15px/1.45 Geologica-SemiBold, system-ui, sans-serif; color: inherit; background: transparent; cursor: pointer }
.velmora-dialog button:hover { background: light-dark(#0000000d, #ffffff14) }
.velmora-dialog button:focus-visible { outline: 2px solid currentcolor; outline-offset: -2px }
.velmora-dialog button.destructive { color: light-dark(#dc2626, #f87171) }`;

let count = 0;

function ask({ title, message, action, destructive, cancel }: Question): Promise<boolean> {
  const id = `velmora-dialog-${++count}`;
  const dialog = make('dialog', { className: 'velmora-dialog' });
  dialog.setAttribute('role', 'alertdialog');
  dialog.setAttribute('aria-labelledby', id);
  const form = make('form', { method: 'dialog' });
  dialog.append(make('style', { textContent: style }), make('h2', { id, textContent: title }));
  if (message) {
    dialog.append(make('p', { id: `${id}-message`, textContent: message }));
    dialog.setAttribute('aria-describedby', `${id}-message`);
  }
  // The first button gets the focus, so that Enter alone takes nothing away.
  if (cancel) form.append(make('button', { textContent: cancel, value: '' }));
  form.append(make('button', { textContent: action, value: 'yes', className: destructive ? 'destructive' : '' }));
  dialog.append(form);
  document.body.append(dialog);

  return new Promise((resolve) => {
    dialog.addEventListener('click', (event) => event.target === dialog && isBeside(dialog, event) && dialog.close());
    // Sheets and the app's back button hear Escape when it is let go, so the dialog keeps the whole press to itself.
    dialog.addEventListener('keydown', (event) => event.key === 'Escape' && event.preventDefault());
    dialog.addEventListener('keyup', (event) => {
      event.stopPropagation();
      if (event.key === 'Escape') dialog.close();
    });
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve(dialog.returnValue === 'yes');
    });
    dialog.showModal();
  });
}

function make<Name extends keyof HTMLElementTagNameMap>(name: Name, props: Partial<HTMLElementTagNameMap[Name]>) {
  return Object.assign(document.createElement(name), props);
}

function isBeside(dialog: HTMLElement, { clientX, clientY }: MouseEvent) {
  const { left, right, top, bottom } = dialog.getBoundingClientRect();
  return clientX < left || clientX > right || clientY < top || clientY > bottom;
}
