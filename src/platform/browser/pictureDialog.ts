const style = `
.velmora-picture { box-sizing: border-box; width: min(420px, 100vw); max-width: none; max-height: none; padding: 16px;
  border: 0; border-radius: 24px; font: 15px/1.45 Geologica-Regular, system-ui, sans-serif; color: #f2ede8;
  background: #1d1a18 }
.velmora-picture::backdrop { background: rgb(0 0 0 / 0.6) }
.velmora-picture .stage { position: relative; overflow: hidden; border-radius: 12px; background: #000 }
.velmora-picture .stage > * { display: block; width: 100% }
.velmora-picture label { display: flex; gap: 12px; align-items: center; margin-top: 16px }
.velmora-picture input { flex: 1 }
.velmora-picture footer { display: flex; justify-content: space-between; margin-top: 16px }
.velmora-picture button { min-height: 44px; padding: 0 20px; border: 0; border-radius: 22px; font: inherit;
  font-weight: 600; color: inherit; background: #ffffff1f; cursor: pointer }`;

/**
 * A window over the page that shows a picture and two buttons, for what the phone's own picture windows do. `act` is
 * called for the second button; the window closes with the first thing it gives back, or with null on any way out.
 */
export function pictureDialog<Result>(
  title: string,
  content: HTMLElement[],
  action: string,
  act: (button: HTMLButtonElement) => Promise<Result | null>,
): Promise<Result | null> {
  const dialog = Object.assign(document.createElement('dialog'), { className: 'velmora-picture', ariaLabel: title });
  const cancel = Object.assign(document.createElement('button'), { textContent: 'Cancel' });
  const button = Object.assign(document.createElement('button'), { textContent: action });
  const footer = document.createElement('footer');
  footer.append(cancel, button);
  dialog.append(Object.assign(document.createElement('style'), { textContent: style }), ...content, footer);
  document.body.append(dialog);

  return new Promise((resolve, reject) => {
    // An Escape that closes the window is not the app's back button as well.
    dialog.addEventListener('keydown', (event) => event.stopPropagation());
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve(null);
    });
    cancel.addEventListener('click', () => dialog.close());
    button.addEventListener('click', () => {
      act(button).then(
        (result) => {
          if (result === null) return;
          resolve(result);
          dialog.close();
        },
        (error: unknown) => {
          reject(error);
          dialog.close();
        },
      );
    });
    dialog.showModal();
  });
}
