/*
 * Shows a picture through a canvas of fixed shape and cuts out what is seen there. Dragging and
 * zooming change one shared rectangle, cut, measured in pixels of the picture. After each change
 * place keeps it inside the picture and redraws, and the dialog's button reads it for the result.
 */
import { canvasOf, encoded } from './canvas';
import { pictureDialog } from './pictureDialog';

const MOST_ZOOM = 4;

/** Lets the user drag and zoom a picture behind a window of a fixed shape. Gives what the window shows, or null. */
export async function cropDialog(photo: Blob, [across, down]: readonly [number, number]): Promise<Blob | null> {
  const bitmap = await createImageBitmap(photo);
  const { width, height } = bitmap;
  // The largest part of the picture that has the shape. Zoom takes a smaller one.
  const whole = Math.min(width / across, height / down);
  // For a 4000 by 3000 picture and the shape 1:1, whole is 3000, so the cut starts at 3000 by
  // 3000.
  const cut = { x: 0, y: 0, width: whole * across, height: whole * down };

  const { canvas, context } = canvasOf(across * (800 / Math.max(across, down)), down * (800 / Math.max(across, down)));
  canvas.style.touchAction = 'none';
  canvas.style.cursor = 'grab';
  const stage = Object.assign(document.createElement('div'), { className: 'stage' });
  stage.append(canvas);
  const zoom = Object.assign(document.createElement('input'), {
    type: 'range',
    min: '1',
    max: `${MOST_ZOOM}`,
    step: '0.01',
  });
  zoom.value = '1';
  const label = document.createElement('label');
  label.append('Zoom', zoom);

  // Needs the cut's size set beforehand, since the furthest corner allowed depends on it.
  function place(x: number, y: number) {
    cut.x = Math.min(Math.max(0, x), width - cut.width);
    cut.y = Math.min(Math.max(0, y), height - cut.height);
    context.drawImage(bitmap, cut.x, cut.y, cut.width, cut.height, 0, 0, canvas.width, canvas.height);
  }
  zoom.addEventListener('input', () => {
    const centre = { x: cut.x + cut.width / 2, y: cut.y + cut.height / 2 };
    cut.width = (whole * across) / Number(zoom.value);
    cut.height = (whole * down) / Number(zoom.value);
    place(centre.x - cut.width / 2, centre.y - cut.height / 2);
  });
  canvas.addEventListener('pointerdown', ({ pointerId }) => canvas.setPointerCapture(pointerId));
  canvas.addEventListener('pointermove', ({ pointerId, movementX, movementY }) => {
    if (!canvas.hasPointerCapture(pointerId)) return;
    // Picture pixels per screen pixel: a cut 3000 wide on a canvas shown 400 wide moves 7.5 for
    // each.
    const scale = cut.width / canvas.clientWidth;
    place(cut.x - movementX * scale, cut.y - movementY * scale);
  });
  place((width - cut.width) / 2, (height - cut.height) / 2);

  try {
    // Without the await, the bitmap would be closed while the dialog still draws from it.
    return await pictureDialog('Crop the photo', [stage, label], 'Use photo', async () => {
      // Drawn again from the bitmap, so the result has the cut's own pixels, not the preview's
      // 800.
      const result = canvasOf(cut.width, cut.height);
      result.context.drawImage(
        bitmap,
        cut.x,
        cut.y,
        cut.width,
        cut.height,
        0,
        0,
        result.canvas.width,
        result.canvas.height,
      );
      return encoded(result.canvas, 'jpeg', 1);
    });
  } finally {
    bitmap.close();
  }
}
