import { HERE_WINDOW_MS, partnerHere } from '../rules/intent';
import { takesShareControl } from '../rules/shareControls';
import type { WatchEvent, WatchReaction } from '../watch';
import { watchControlRefusal } from '../rules/control';
import { REACTIONS } from '../watchEvent';
import type { Acts, Core, Person } from './core';
import { noteVersion } from './versions';
import type { Here, WatchRoomActions } from './watchRoom';

const HELLO_EVERY_MS = 10_000;
const CONTROL_EVERY_MS = 30_000;
const REACT_EVERY_MS = 200;
/** As long as a reaction rises. */
const FLOAT_MS = 2_500;
const MOST_REACTIONS = 12;

/** Who is here, what they say to one another, and who may control the film. */
export function createPresence(room: Core) {
  const { roomId, me, name, calls, act, is } = room;
  const isCircle = room.circle !== null;
  const heard = new Map<string, Here & { ms: number }>();
  const timers = new Set<ReturnType<typeof setTimeout>>();
  let lastReactMs = 0;
  /** When anybody last said that they are here. */
  let lastHelloMs = 0;
  let reactions = 0;

  const say: Acts['say'] = (event) => is.line?.send({ ...event, by: me, name } as WatchEvent);

  function hello(ask?: true, comes?: true) {
    if (!calls.isInFront()) return;
    const opened = room.opened.get();
    const isAlone = !room.isTogether() && opened;
    const alone = isAlone ? { title: act.titleOf(opened.item), at: room.position.get() } : null;
    say({ kind: 'here', alone, ...(ask && { ask }), ...(comes && { comes }) });
  }

  const showPeople = () =>
    room.here.set(Array.from(heard.values(), ({ userId, name: called, alone }) => ({ userId, name: called, alone })));

  function forgetAbsent() {
    const before = heard.size;
    for (const [userId, { ms }] of heard) if (Date.now() - ms >= HERE_WINDOW_MS) heard.delete(userId);
    if (heard.size < before) showPeople();
  }

  function onEvent(event: WatchEvent) {
    if (event.by === me) return;
    if ('v' in event && event.v !== undefined) noteVersion(roomId, event.v); // also while the user watches alone
    const nowMs = Date.now();
    const person: Person = { userId: event.by, name: event.name };
    is.lastHeardMs = nowMs;
    const known = heard.get(event.by);
    const alone = event.kind === 'here' ? event.alone : (known?.alone ?? null);
    heard.set(event.by, { ...person, alone, ms: nowMs });
    if (!known || event.kind === 'here') showPeople();
    nameCouple();
    if (!known) act.tickSoon();
    const comes = event.kind === 'here' && event.comes === true;
    if (!known || comes || (known.alone && !alone)) act.joinLate(person, alone !== null, comes);
    if (event.kind === 'here') return onHere(event);
    if (event.kind === 'react') return float(event.e, false, event.name);
    if (event.kind === 'relay') return act.onRelay(event);
    const together = room.isTogether();
    if (event.kind === 'load' && !together) {
      return room.loadOffer.set({ item: event.item, at: event.at, name: event.name });
    }
    if (together) return act.follow(event);
    const hasItem = room.opened.get() !== null;
    if (event.kind === 'tick' || !takesShareControl({ together, sharingScreen: act.isSharing(), hasItem })) return;
    act.follow(event);
    act.sendClock(true);
  }

  function onHere(event: Extract<WatchEvent, { kind: 'here' }>) {
    const nowMs = Date.now();
    const wasHere = partnerHere(lastHelloMs, nowMs); // who comes may answer a greeting before their own arrives
    lastHelloMs = nowMs;
    if (event.alone) void act.reloadHistory();
    if (event.ask) hello();
    if (is.ask) {
      const { item, timer } = is.ask;
      clearTimeout(timer);
      is.ask = null;
      room.asking.set(false);
      return act.pick(item, true);
    }
    if (wasHere) return;
    room.away.set(null);
    if (is.isWaiting) {
      is.isWaiting = false;
      room.waited.set(null);
      room.notice.set(`${event.name} is here. Press play when you're ready.`);
    }
    act.sendLoad();
  }

  function float(e: WatchReaction, mine: boolean, by: string) {
    const id = ++reactions;
    const left = 16 + Math.floor(Math.random() * 220) + (mine ? 0 : 80);
    const who = isCircle && !mine ? by.charAt(0).toUpperCase() : null;
    room.reactions.set([...room.reactions.get(), { id, e, left, mine, by, who }].slice(-MOST_REACTIONS));
    const timer = setTimeout(() => {
      timers.delete(timer);
      room.reactions.set(room.reactions.get().filter((each) => each.id !== id));
    }, FLOAT_MS);
    timers.add(timer);
  }

  function react(emoji: WatchReaction) {
    const nowMs = Date.now();
    if (!REACTIONS.includes(emoji) || nowMs - lastReactMs < REACT_EVERY_MS) return;
    lastReactMs = nowMs;
    float(emoji, true, name);
    say({ kind: 'react', e: emoji });
  }

  /** In a room for two the other's name, as the room has it or as they say it themselves. */
  function nameCouple() {
    if (isCircle) return;
    const partner = room.members.get().find(({ userId }) => userId !== me)?.name || [...heard.values()][0]?.name;
    if (!partner) return;
    room.partner.set(partner);
    room.peer.set(partner);
  }

  async function readControl() {
    try {
      const control = await calls.readControl(roomId);
      if (is.isOver) return;
      room.control.set(control);
      room.mayControl.set(control.canControl);
    } catch (error) {
      calls.report(error, 'watch.control');
    }
  }

  async function readMembers() {
    try {
      const members = await calls.readMembers(roomId);
      if (is.isOver) return;
      room.members.set(members);
      nameCouple();
      act.dropStrangers();
    } catch (error) {
      calls.report(error, 'watch.people');
    }
  }

  function refused(error: unknown) {
    room.error.set(watchControlRefusal(error) ?? 'Only the people chosen by an admin can control Watch here.');
    void readControl();
  }

  const actions: Pick<WatchRoomActions, 'react'> = { react };
  Object.assign(act, { say, hello, refused } satisfies Partial<Acts>);

  return {
    actions,
    start() {
      let hadJoined = false;
      function onJoined() {
        hello(undefined, hadJoined ? undefined : true); // not before, or the answers would be lost
        if (hadJoined) void act.joinSession(); // a film may have been started meanwhile
        hadJoined = true;
      }
      is.line = calls.line(roomId, me, onEvent, (status) => is.line && status === 'joined' && onJoined(), refused);
      if (is.line.status() === 'joined') onJoined(); // the banner shares it, and had joined it before
      void readControl();
      void readMembers();
      const beats = [
        setInterval(() => {
          hello();
          forgetAbsent();
        }, HELLO_EVERY_MS),
        setInterval(() => void readControl(), CONTROL_EVERY_MS),
      ];
      const releases = [
        calls.onPeopleChange(roomId, me, (blocked) => {
          if (blocked === undefined) void readMembers();
          else act.dropStrangers(blocked);
        }),
        calls.onFrontChange((inFront) => {
          if (!inFront) return;
          hello();
          void readControl();
        }),
      ];
      return () => {
        beats.forEach(clearInterval);
        timers.forEach(clearTimeout);
        releases.forEach((release) => release());
        is.line?.close();
        is.line = null;
      };
    },
  };
}
