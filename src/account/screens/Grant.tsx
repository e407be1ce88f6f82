import { type GrantState, openAppSettings, type PermissionGrants } from '@/platform/device/permissionGrants';
import { GrantOn, GrantRow, SmallPill, SmallPillLoading } from '../onboarding';
import { grantTexts } from './grantTexts';

type Props = {
  kind: keyof typeof grantTexts;
  /** "partial" is location in use only. Null is not known yet. */
  state: GrantState | 'partial' | null;
  note?: string;
  onAsk: () => void;
  last?: boolean;
};

/** One of the phone's permissions, and what can be done about it. */
export function Grant({ kind, state, note = grantTexts[kind].note, onAsk, last }: Props) {
  const { title } = grantTexts[kind];
  const right = <Control kind={kind} state={state} onAsk={onAsk} />;
  return <GrantRow kind={kind} title={title} note={note} on={state === 'granted'} right={right} last={last} />;
}

function Control({ kind, state, onAsk }: Pick<Props, 'kind' | 'state' | 'onAsk'>) {
  const { on, ask, spoken } = grantTexts[kind];
  if (state === null) return <SmallPillLoading />;
  if (state === 'granted') return <GrantOn label={on} />;
  if (state === 'blocked') {
    const label = `Open Android settings to allow ${spoken}`;
    return <SmallPill label="Settings" accessibilityLabel={label} onPress={openAppSettings} />;
  }
  const more = state === 'partial' ? ' all the time' : '';
  return <SmallPill label={ask} accessibilityLabel={`Allow ${spoken}${more}`} onPress={onAsk} />;
}

type LocationProps = { grants: PermissionGrants | null; onAsk: () => void };

/** Location has a state between yes and no: it can be allowed only while the app is open. */
export function LocationGrant({ grants, onAsk }: LocationProps) {
  if (!grants) return <Grant kind="location" state={null} onAsk={onAsk} />;
  const { location, backgroundBlocked } = grants;
  if (location === 'always') return <Grant kind="location" state="granted" onAsk={onAsk} />;
  if (location !== 'while') return <Grant kind="location" state={location} onAsk={onAsk} />;
  const remedy = backgroundBlocked ? ': turn on all the time in Android settings' : '';
  return (
    <Grant
      kind="location"
      state="partial"
      note={`${grantTexts.location.note}. Only while open${remedy}`}
      onAsk={backgroundBlocked ? openAppSettings : onAsk}
    />
  );
}
