/*
 * Lists place, activity, battery and birthday as rows in a card. The first three take their value
 * and absent flag straight from the fact functions, which also word the reason when a value is
 * missing. The birthday comes from the account through its own hook and doesn't depend on the
 * room's shares.
 */
import { birthdayAndSign } from '@/details/birthdayAndSign';
import { useBirthday } from '@/account/birthdays/useBirthday';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { GroupCard } from '@/ui/people/cards';
import { GActivity, GBattery, GBirthday, GPin } from '@/ui/people/glyphs';
import { StatusRow } from '@/ui/people/tiles';
import { activityFact, batteryFact, placeFact } from './personFacts';

type Props = { entry: LedgerEntry; now: number };

/** What somebody shares with the room, and why there is nothing where they don't. */
export function PersonStatus({ entry, now }: Props) {
  const birthday = useBirthday(entry.userId);
  // An undefined birthday leaves the row out. A known answer without a date gives a null line, and
  // the row then says that none was added.
  const line = birthdayAndSign(birthday);
  return (
    <GroupCard status>
      <StatusRow icon={(color) => <GPin color={color} />} label="Place" {...placeFact(entry, now)} />
      <StatusRow icon={(color) => <GActivity color={color} />} label="Activity" {...activityFact(entry, now)} />
      <StatusRow icon={(color) => <GBattery color={color} />} label="Battery" {...batteryFact(entry, now)} />
      {entry.userId !== null && birthday !== undefined && (
        <StatusRow
          icon={(color) => <GBirthday color={color} />}
          label="Birthday"
          value={line ?? `${entry.displayName} hasn't added one`}
          absent={line === null}
        />
      )}
    </GroupCard>
  );
}
