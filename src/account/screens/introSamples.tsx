import { useEffect, useState } from 'react';
import { flareAnswerLabel } from '@/backend/models/checkIns';
import { usePhoto } from '@/backend/media/usePhoto';
import { battery } from '@/platform/device/battery';
import { useAuth } from '../AuthContext';
import { CheckInCard, PartsCard, YouCard } from '../onboarding';
import { useMyLetter } from '../useMyLetter';
import { statusParts } from './introPages';

/** What a status is made of, to be played with. */
export function StatusSample() {
  const [picked, setPicked] = useState<string | null>(null);
  return <PartsCard parts={statusParts} picked={picked} onPick={setPicked} />;
}

/** The user as others will see them. */
export function YouSample() {
  const photo = usePhoto('avatars', useAuth().profile?.photo_path);
  const [level, setLevel] = useState<number | null>(null);
  useEffect(() => {
    let hasLeft = false;
    battery.level().then(
      (read) => hasLeft || setLevel(read),
      () => {}, // the card then says that it isn't shared
    );
    return () => void (hasLeft = true);
  }, []);
  return <YouCard letter={useMyLetter()} uri={photo} battery={level === null ? null : Math.round(level * 100)} />;
}

const answers = ['Home now', 'On my way'].map((key) => ({ key, label: flareAnswerLabel(key) }));

/** A check-in that can be answered, and goes nowhere. */
export function CheckInSample() {
  const [picked, setPicked] = useState<string | null>(null);
  return <CheckInCard answers={answers} picked={picked} onPick={setPicked} />;
}
