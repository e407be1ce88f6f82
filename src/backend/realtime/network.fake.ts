/**
 * Plays the service's end of realtime sockets in memory, so that code using them can meet
 * refusals, silence and lost connections. A socket opens on a timer, `send` answers frames through
 * `receive`, and `broadcast` and `insert` push to whichever sockets hold a matching topic. The
 * settings on the returned object are read at the moment they are needed, so changing one steers
 * sockets that already exist. Frames arrive by timers, so a test must let these run before it
 * looks.
 */
type Frame = [joinRef: string | null, ref: string | null, topic: string, event: string, payload: unknown];
type Change = { id: string; event: string; table: string; filter?: string };

/** A realtime service and the way to it, which a test can cut. Each socket hears only what it has joined. */
export function fakeNetwork() {
  const network = {
    /** How joins are answered. */
    answer: 'ok' as 'ok' | 'error' | 'nothing',
    /** What the service says of the tables once a channel has joined, and how much later. */
    following: 'ok' as 'ok' | 'error' | 'nothing',
    followingAfter: 0,
    /** Out of reach: nothing arrives and nobody answers, not even the closing of a socket. */
    isCut: false,
    joins: [] as string[],
    /** What is joined now, over all open sockets. */
    joined: () => sockets.flatMap((socket) => [...socket.joined.keys()]),
    open: () => sockets.filter((socket) => socket.readyState === 1).length,
    broadcast(topic: string, event: string, payload: unknown) {
      for (const socket of sockets) {
        if (socket.joined.has(topic)) socket.receive([null, null, topic, 'broadcast', { event, payload }]);
      }
    },
    insert(table: string, record: Record<string, unknown>) {
      const columns = Object.keys(record).map((name) => ({ name, type: 'text' }));
      const data = { schema: 'public', table, type: 'INSERT', columns, record, errors: null };
      for (const socket of sockets) {
        for (const [topic, changes] of socket.joined) {
          // Matches by event and table alone; a `filter` sent with the join is not applied here.
          const ids = changes
            .filter((change) => change.event === 'INSERT' && change.table === table)
            .map(({ id }) => id);
          if (ids.length > 0) socket.receive([null, null, topic, 'postgres_changes', { ids, data }]);
        }
      }
    },
    /** The service ends every socket. */
    hangUp() {
      for (const socket of sockets) socket.end(1006);
    },
    Socket: class {
      readyState = 0;
      joined = new Map<string, Change[]>();
      onopen = () => {};
      onclose: ((event: unknown) => void) | null = null;
      onmessage: ((event: unknown) => void) | null = null;

      constructor() {
        sockets.push(this);
        // The delay gives whoever made the socket time to set its handlers before one is called.
        setTimeout(() => {
          if (network.isCut) return this.end(1006);
          this.readyState = 1;
          this.onopen();
        });
      }

      send(text: string) {
        if (network.isCut) return;
        const [joinRef, ref, topic, event, payload] = JSON.parse(text) as Frame;
        let response = {};
        if (event === 'phx_leave') this.joined.delete(topic);
        if (event === 'phx_join') {
          network.joins.push(topic);
          if (network.answer === 'nothing') return;
          if (network.answer === 'error') {
            return this.receive([
              joinRef,
              ref,
              topic,
              'phx_reply',
              { status: 'error', response: { reason: 'refused' } },
            ]);
          }
          const { config } = payload as { config: { postgres_changes: Change[] } };
          // The id is the topic and the place in the request, so the second change of "a:b" gets
          // "a:b 1". The reply carries these ids, and `insert` names them again with each row.
          const changes = config.postgres_changes.map((change, place) => ({ ...change, id: `${topic} ${place}` }));
          this.joined.set(topic, changes);
          response = { postgres_changes: changes };
        }
        this.receive([joinRef, ref, topic, 'phx_reply', { status: 'ok', response }]);
        const { following, followingAfter } = network;
        // Word about the tables follows just for a join that asked for at least one change.
        if (event !== 'phx_join' || following === 'nothing' || !this.joined.get(topic)?.length) return;
        const told = { extension: 'postgres_changes', status: following, message: '', channel: topic };
        setTimeout(() => this.receive([joinRef, null, topic, 'system', told]), followingAfter);
      }

      receive(frame: Frame) {
        setTimeout(() => {
          // Checked on delivery, so a frame under way is lost if the cut or the close comes first.
          if (!network.isCut && this.readyState === 1) this.onmessage?.({ data: JSON.stringify(frame) });
        });
      }

      close() {
        this.readyState = 2;
        // With the network cut the socket stays at 2 and `onclose` is not called.
        if (network.isCut) this.joined.clear();
        else this.end(1000);
      }

      end(code: number) {
        this.readyState = 3;
        this.joined.clear();
        this.onclose?.({ code });
      }
    },
  };
  // Declared after `network` because its type comes from there; the methods touch it only once
  // called.
  const sockets: InstanceType<typeof network.Socket>[] = [];
  return network;
}

export type FakeNetwork = ReturnType<typeof fakeNetwork>;
