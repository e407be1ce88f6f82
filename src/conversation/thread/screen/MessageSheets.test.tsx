import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { toMessage } from '@/backend/models/message';
import { SharingStage } from '@/presence/sharing/sharing.fake';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { MessageSheets } from './MessageSheets';

standStill();

it('lets somebody report a message who was removed from its room, which takes no reports from them', async () => {
  const filed = vi.fn<(report: unknown) => void>();
  const nothing = () => {};
  const release = show(
    <SharingStage answers={{ reports: ({ body }) => filed(body) }}>
      <MessageSheets
        sheet={{ kind: 'report', message: toMessage({ id: 'message', kind: 'text', body: 'Rude words' }) }}
        roomId="room"
        me={null}
        people={[]}
        isMember={false}
        reactions={new Map()}
        actions={() => []}
        name={undefined}
        bottom={undefined}
        onOpen={nothing}
        onQuickText={nothing}
        onReact={nothing}
        erase={async () => {}}
      />
    </SharingStage>,
  );
  await page.getByRole('radio', { name: /^Harassment/ }).click();
  await page.getByRole('button', { name: 'Send report' }).click();
  await expect.element(page.getByText('Report sent.')).toBeVisible();
  expect(filed.mock.lastCall).toMatchObject([{ message_id: 'message', constellation_id: null }]);
  release();
});
