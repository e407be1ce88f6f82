/*
 * Compares a chat of a thousand photos with a small one in two ways. `picturesOf` shows the
 * gallery and collects the paths it asks for; `turnAmong` shows the viewer and counts the
 * components drawn as its pages turn. Both mount a stage, wait for it to rest and release it
 * before the next begins, since they look at the whole document.
 */
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { median } from '../timing';
import { countDrawn } from './countDrawn';

/**
 * Must be the width of the browser's page, because the pager is found and scrolled by it.
 */
const WIDTH = 390;

/** What a chat's photos cost by how many there are: pictures asked for by the gallery, components drawn by a turn. */
export async function measure() {
  const drawnIn = countDrawn();
  const { chat, InfoStage } = await import('@/details/info/info.fake');
  const { ChatMedia } = await import('@/details/media/MediaScreen');
  const { Viewer } = await import('@/details/viewer/Viewer');
  const { show } = await import('@/testing/stage');
  const rest = () => new Promise<void>((done) => setTimeout(done, 800));
  const createdAt = new Date().toISOString();
  const photosOf = (count: number) => Array.from({ length: count }, (_, at) => ({ id: `${at}`, path: `photo-${at}` }));

  async function picturesOf(count: number) {
    const asked = new Set<unknown>();
    const messages = photosOf(count).map(({ id, path }) => ({
      id,
      kind: 'photo',
      media_path: `${count} ${path}`,
      created_at: createdAt,
    }));
    const media = ({ body }: { body: Record<string, unknown> }) => {
      // A set, so a path that is asked for twice counts once.
      for (const path of Array.isArray(body.paths) ? body.paths : []) asked.add(path);
    };
    const release = show(
      <InfoStage answers={{ messages: () => messages, media }}>
        <ChatMedia roomId={chat.id} />
      </InfoStage>,
    );
    await rest();
    release();
    return asked.size;
  }

  async function turnAmong(count: number) {
    const items = photosOf(count).map((photo): ViewerItem => {
      return { ...photo, kind: 'photo', thumbPath: null, who: 'Ada', createdAt };
    });
    const release = show(
      <InfoStage>
        <Viewer items={items} start={0} gone={new Set()} />
      </InfoStage>,
    );
    await rest();
    // Only the pager's content is as wide as all pages together: ten photos make 3,900 pixels.
    const pager = [...document.querySelectorAll('div')].find(({ scrollWidth }) => scrollWidth === count * WIDTH);
    const counts: number[] = [];
    // Turns to the second up to the eighth page, so there must be at least eight photos.
    for (let page = 1; page < 8; page++) {
      const turn = () => {
        if (pager) pager.scrollLeft = page * WIDTH; // its `scrollTo` is the list's own
        return rest();
      };
      counts.push(await drawnIn(turn));
      // Also catches a pager that wasn't found: nothing scrolls then, and a low count would look
      // like a good result.
      if (!document.body.textContent?.includes(`${page + 1} of ${count}`)) throw new Error('The page has not turned');
    }
    release();
    return median(counts);
  }

  return {
    pictures: { many: await picturesOf(1000), few: await picturesOf(30) },
    drawn: { many: await turnAmong(1000), few: await turnAmong(10) },
  };
}
