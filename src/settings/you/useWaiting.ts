/*
 * Counts what the user can answer and what the user still waits for. While the screen is in front
 * and the account is ready, a reader handed to eachTimeOnline fetches three lists together and
 * stores both counts in one step. Losing focus releases that reader.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { joinRequestsToMe, myJoinRequests } from '@/circles/joinRequests';
import { myInvitations } from '@/couples/invitations';

/** What waits for the user's answer, and for others'. It is read whenever the screen comes to the front. */
export function useWaiting(): { forMe: number; sent: number } {
  const isReady = useAuth().status === 'ready';
  const [waiting, setWaiting] = useState({ forMe: 0, sent: 0 });
  useFocusEffect(
    useCallback(() => {
      // Once the status turns ready, the callback changes and the effect runs again, so an early
      // focus is made up for.
      if (!isReady) return;
      let isCurrent = true;
      async function read() {
        const [invitations, requests, mine] = await Promise.all([
          myInvitations(),
          joinRequestsToMe(),
          myJoinRequests(),
        ]);
        const sent = mine.filter(({ state }) => state === 'pending').length;
        // A read that ends after the screen lost focus is dropped here. Two invitations and one
        // request give forMe 3; if one of the three lists fails, both counts stay as they were.
        if (isCurrent) setWaiting({ forMe: invitations.length + requests.length, sent });
      }
      const release = eachTimeOnline(() => read().catch(reported('you.invitations')));
      return () => {
        isCurrent = false;
        release();
      };
    }, [isReady]),
  );
  return waiting;
}
