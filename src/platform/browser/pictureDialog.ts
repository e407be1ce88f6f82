/** The look of the app's own dark screens, without an accent: the user's isn't known here. */
const style = `
.velmora-picture { box-sizing: border-box; width: min(420px, 100vw - 24px); max-width: none; max-height: none;
  padding: 20px; border: 1px solid #ffffff17; border-radius: 28px; font: 14px/20px Geologica-Regular, sans-serif;
  color: #f6f0f6; background: #171217; accent-color: #f6f0f6 }
.velmora-picture::backdrop { background: rgb(0 0 0 / 0.6) }
.velmora-picture h2 { margin: 0 0 16px; font: 20px/26px Geologica-SemiBold, sans-serif }
.velmora-picture .stage { position: relative; overflow: hidden; border-radius: 16px; background: #000 }
.velmora-picture .stage > * { display: block; width: 100% }
.velmora-picture label { display: flex; gap: 12px; align-items: center; margin-top: 16px; color: #b7aab7 }
.velmora-picture input { flex: 1 }
.velmora-picture footer { display: flex; gap: 10px; margin-top: 20px }
.velmora-picture button { flex: 1; min-height: 46px; border: 1px solid #ffffff2e; border-radius: 23px;
  font: 14px/20px Geologica-SemiBold, sans-serif; color: inherit; background: none; cursor: pointer }
.velmora-picture button + button { border-color: #f6f0f6; color: #171217; background: #f6f0f6 }`;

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
  const heading = Object.assign(document.createElement('h2'), { textContent: title });
  const footer = document.createElement('footer');
  footer.append(cancel, button);
  dialog.append(Object.assign(document.createElement('style'), { textContent: style }), heading, ...content, footer);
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
