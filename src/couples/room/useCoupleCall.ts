/*
 * Dials the partner and opens the call screen, keeping a busy flag and an error text for the
 * caller to show. Room and partner come from the couple's context, while the entries serve only to
 * look up until when the partner is dark.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { useCalls } from '@/calls/CallContext';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { useCouple } from './CoupleContext';

/** Calls the partner. The entries are those of the room. */
export function useCoupleCall(entries: readonly Pick<LedgerEntry, 'memberId' | 'darkUntil'>[]) {
  const { room, partner } = useCouple();
  const { dial } = useCalls();
  const [calling, setCalling] = useState(false);
  const [error, setError] = useFailure();

  async function call(kind: 'audio' | 'video'): Promise<void> {
    if (!room || !partner) return;
    setCalling(true);
    setError(null);
    // Undefined when the partner has no entry; the call is dialled all the same.
    const darkUntil = entries.find(({ memberId }) => memberId === partner.memberId)?.darkUntil;
    const target = { id: room.id, name: partner.name, toUser: partner.userId, darkUntil };
    try {
      // Any outcome but ringing leaves the user here, without an error.
      if ((await dial(target, kind)) === 'ringing') router.navigate(`/call/${kind}`);
    } catch (failure) {
      report(failure, 'couples.call');
      setError(humanError(failure, `We couldn't call ${partner.name}. Try again.`));
    }
    // Reached after a failure too, as the catch doesn't throw again.
    setCalling(false);
  }

  return { call, calling, error };
}
