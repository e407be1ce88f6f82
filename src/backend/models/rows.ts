// Made by `npx tsx tools/rowTypes.ts` from the migrations. Change those, then run it again.

export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

/** A row as the API answers it. */
export type Row<Table extends keyof Database['public']['Tables']> = Database['public']['Tables'][Table]['Row'];

/**
 * Describes the database to TypeScript: the tables with their foreign keys, and the procedures
 * with their arguments and answers. These are types alone, so they check nothing at run time. A
 * row that arrives over the network can still differ from them, for example when the app is older
 * than the schema, and code that must survive that has to look at the values itself.
 */
export type Database = {
  public: {
    /**
     * Each table is described three times. `Row` is what a read gives, with each column there. In
     * `Insert` a `?` marks a column that may be left out, because it can be null or because the
     * database fills it. In `Update` all columns are optional, since an update names just what it
     * changes. So in `beacons` an insert must give `member_id`, may skip `captured_at`, and a read
     * has both.
     */
    Tables: {
      /**
       * The last known state of one member in one room. The key is a membership and not a user, so
       * somebody who is in three rooms can have three beacons, and what one room sees can differ
       * from what another sees.
       */
      beacons: {
        Row: {
          /**
           * The id of a row in `memberships`. It can't be compared with a user's id: go through
           * the membership to find the person.
           */
          member_id: string;
          captured_at: string;
          /**
           * The same seven words as `GlowKey` in presence.ts, where they are written out by hand.
           * A word that is added in the migrations reaches this list when the file is made again,
           * but `GlowKey` has to be changed too, or the two drift apart.
           */
          glow: 'steady' | 'wired' | 'tender' | 'low' | 'flat' | 'buzzing' | 'frayed' | null;
          /**
           * Matches the six words of `ActivityKey` in presence.ts. Null means that no activity is
           * set, which is a state of its own beside the six and has to be handled by a reader that
           * switches over them.
           */
          activity: 'working' | 'commuting' | 'gym' | 'eating' | 'resting' | 'out' | null;
          /**
           * Separate from `exact_expires_at`: the two can pass at different times, so one being
           * over says nothing about the other. Null here means that no end is set, and a
           * comparison with the present time must treat null before it parses the text.
           */
          expires_at: string | null;
          place_label: string | null;
          place_kind: 'neighbourhood' | 'saved_place' | null;
          /**
           * The coarse place, a cell and not a point. It stands apart from the `exact_` columns,
           * so a reader that is to show an area should take this one and leave those alone.
           */
          geohash6: string | null;
          battery_pct: number | null;
          /**
           * The `exact_` columns describe one precise position: where, how accurate in metres, how
           * fast in metres per second, and which way in degrees. Each can be null by itself and
           * the type doesn't tie them together, so finding a latitude proves nothing about the
           * speed or the heading.
           */
          exact_lat: number | null;
          exact_lng: number | null;
          exact_accuracy_m: number | null;
          exact_speed_mps: number | null;
          exact_heading_deg: number | null;
          exact_motion: 'still' | 'walking' | 'running' | 'cycling' | 'driving' | null;
          /**
           * The time of the precise position, kept beside `captured_at` because the two parts of a
           * beacon can be of different age. A reader that judges how fresh the point is must use
           * this one.
           */
          exact_at: string | null;
          exact_expires_at: string | null;
        };
        /**
         * Just `member_id` is demanded. For a column that can be null, leaving it out and sending
         * null usually end the same, but `captured_at` can't be null: leave it out to have it
         * filled, and don't send null.
         */
        Insert: {
          member_id: string;
          captured_at?: string;
          glow?: 'steady' | 'wired' | 'tender' | 'low' | 'flat' | 'buzzing' | 'frayed' | null;
          activity?: 'working' | 'commuting' | 'gym' | 'eating' | 'resting' | 'out' | null;
          expires_at?: string | null;
          place_label?: string | null;
          place_kind?: 'neighbourhood' | 'saved_place' | null;
          geohash6?: string | null;
          battery_pct?: number | null;
          exact_lat?: number | null;
          exact_lng?: number | null;
          exact_accuracy_m?: number | null;
          exact_speed_mps?: number | null;
          exact_heading_deg?: number | null;
          exact_motion?: 'still' | 'walking' | 'running' | 'cycling' | 'driving' | null;
          exact_at?: string | null;
          exact_expires_at?: string | null;
        };
        /**
         * Leaving a column out and sending null differ here. An update of `{ glow: null }` clears
         * the feeling and keeps `activity` as it was, while an update without `glow` leaves the
         * feeling alone. Build the object with the changed columns alone, or values that were read
         * earlier overwrite newer ones.
         */
        Update: {
          member_id?: string;
          captured_at?: string;
          glow?: 'steady' | 'wired' | 'tender' | 'low' | 'flat' | 'buzzing' | 'frayed' | null;
          activity?: 'working' | 'commuting' | 'gym' | 'eating' | 'resting' | 'out' | null;
          expires_at?: string | null;
          place_label?: string | null;
          place_kind?: 'neighbourhood' | 'saved_place' | null;
          geohash6?: string | null;
          battery_pct?: number | null;
          exact_lat?: number | null;
          exact_lng?: number | null;
          exact_accuracy_m?: number | null;
          exact_speed_mps?: number | null;
          exact_heading_deg?: number | null;
          exact_motion?: 'still' | 'walking' | 'running' | 'cycling' | 'driving' | null;
          exact_at?: string | null;
          exact_expires_at?: string | null;
        };
        /**
         * The foreign keys of the table, from which a typed query can work out what an embedded
         * table looks like. They also tell a maintainer what must exist first: a beacon can't be
         * written for a membership that isn't there.
         */
        Relationships: [
          {
            foreignKeyName: 'beacons_member_id_fkey';
            columns: ['member_id'];
            /**
             * True means that the column holds no value twice, so a membership has one beacon or
             * none. A second insert for the same member fails, and a repeated write therefore has
             * to be an update or an upsert.
             */
            isOneToOne: true;
            referencedRelation: 'memberships';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * Belongs to the person and not to a room, so it is the same in all rooms. Writing it
       * through `set_my_birthday` needs no user id, while a direct insert here does.
       */
      birthdays: {
        Row: {
          user_id: string;
          month: number;
          day: number;
          /**
           * Null when the year isn't known. Day and month are enough to tell when the birthday
           * comes round, but no age can be worked out, so a reader must not subtract from this
           * without a check.
           */
          year: number | null;
        };
        Insert: {
          user_id: string;
          month: number;
          day: number;
          year?: number | null;
        };
        Update: {
          user_id?: string;
          month?: number;
          day?: number;
          year?: number | null;
        };
        /**
         * One birthday for each profile at most, and none is just as valid. A lookup by user has
         * to bear an empty answer.
         */
        Relationships: [
          {
            foreignKeyName: 'birthdays_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: true;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * A block has a direction: `blocker_id` blocks `blocked_id`. Two people who block each other
       * take two rows, so a check whether either has blocked the other must look both ways. The
       * row has no id of its own, and it is found by the pair.
       */
      blocks: {
        Row: {
          blocker_id: string;
          blocked_id: string;
          created_at: string;
        };
        Insert: {
          blocker_id: string;
          blocked_id: string;
          created_at?: string;
        };
        Update: {
          blocker_id?: string;
          blocked_id?: string;
          created_at?: string;
        };
        /**
         * Both links lead to `profiles`. A query that embeds the profile has to name the
         * constraint, here `blocks_blocked_id_fkey` or `blocks_blocker_id_fkey`, because the
         * table's name alone fits both.
         */
        Relationships: [
          {
            foreignKeyName: 'blocks_blocked_id_fkey';
            columns: ['blocked_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'blocks_blocker_id_fkey';
            columns: ['blocker_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * What one user has set for one chat. No foreign key makes such a row exist for each member
       * of a room, so a reader needs an answer of its own for a chat without one.
       */
      chat_prefs: {
        Row: {
          user_id: string;
          constellation_id: string;
          muted: boolean;
          /**
           * Can be null while `muted` can't: a row may exist just because the chat was muted.
           * Treat null as no limit to compare with, and not as the earliest time, which parsing a
           * missing text would not give.
           */
          cleared_before: string | null;
        };
        /**
         * `muted` may be left out and is then filled, so a row can be made for `cleared_before`
         * alone without deciding about the sound.
         */
        Insert: {
          user_id: string;
          constellation_id: string;
          muted?: boolean;
          cleared_before?: string | null;
        };
        Update: {
          user_id?: string;
          constellation_id?: string;
          muted?: boolean;
          cleared_before?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'chat_prefs_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'chat_prefs_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * One table for fifteen kinds of game, so the columns are general and `kind` decides how
       * they are to be read. Look at `kind` first: the same column, such as `board` or `choices`,
       * is typed alike for all kinds even where a kind has no use for it.
       */
      circle_games: {
        Row: {
          id: string;
          constellation_id: string;
          /**
           * The word 'draw' stands here as a kind of game and again in `status` as a result. A
           * comparison against the wrong one of the two columns compiles without complaint, so
           * name the column with care.
           */
          kind:
            | 'tictactoe'
            | 'connect4'
            | 'ayo'
            | 'blockade'
            | 'trivia'
            | 'mostlikely'
            | 'thisorthat'
            | 'rather'
            | 'truths'
            | 'story'
            | 'draw'
            | 'hotcold'
            | 'dice'
            | 'truthdare'
            | 'bottle';
          pack: string | null;
          /**
           * How many places the game has, which is independent of how many are taken: `players` is
           * a list of its own. Compare this with `players.length` to find the free places, for
           * instance 4 seats and 3 players leave one.
           */
          seats: number;
          players: string[];
          /**
           * 'open' exists here and not in `couple_games`, whose games are born 'active'-like with
           * their players given. The states 'won', 'draw' and 'abandoned' carry no detail: who won
           * is in `winners`, and how a game was lost is in `forfeit`.
           */
          status: 'open' | 'active' | 'won' | 'draw' | 'abandoned';
          /**
           * A flat list of numbers with no length in the type. Reading past its end gives
           * undefined at run time although TypeScript says number, unless the project checks
           * indexed access, so test the length before using a cell.
           */
          board: number[];
          turn: string | null;
          round: number;
          /**
           * Goes with `round`, and can be null even when `round` has a number. Code that counts
           * down from it needs a branch for null.
           */
          round_at: string | null;
          scores: number[];
          progress: number[];
          /**
           * A list, because a game may have several winners or none. Test whether the list
           * contains the user, and don't compare with its first entry.
           */
          winners: string[];
          moves: number;
          ended_by: string | null;
          timed: boolean;
          /**
           * Can be null also when `timed` is true, as the type ties neither to the other. A clock
           * should be drawn from this column and not from `timed` alone.
           */
          deadline: string | null;
          /**
           * Tells a loss by the clock from a loss by leaving. Null covers all the rest, a finished
           * game as well as one that still runs, so it can't serve as a sign that the game is
           * over.
           */
          forfeit: 'time' | 'left' | null;
          starts_at: string | null;
          created_at: string;
          updated_at: string;
          /**
           * Points back to the game that this one repeats. Following it from game to game leads to
           * the first of the series, where it is null.
           */
          rematch_of: string | null;
          acted_at: string;
          began: string | null;
          choices: number[];
        };
        /**
         * Three columns are demanded: the room, the kind and the number of seats. The rest is
         * filled or stays null, so a game can be made before anybody has joined and before a board
         * is laid.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          kind:
            | 'tictactoe'
            | 'connect4'
            | 'ayo'
            | 'blockade'
            | 'trivia'
            | 'mostlikely'
            | 'thisorthat'
            | 'rather'
            | 'truths'
            | 'story'
            | 'draw'
            | 'hotcold'
            | 'dice'
            | 'truthdare'
            | 'bottle';
          pack?: string | null;
          seats: number;
          players?: string[];
          status?: 'open' | 'active' | 'won' | 'draw' | 'abandoned';
          board?: number[];
          turn?: string | null;
          round?: number;
          round_at?: string | null;
          scores?: number[];
          progress?: number[];
          winners?: string[];
          moves?: number;
          ended_by?: string | null;
          timed?: boolean;
          deadline?: string | null;
          forfeit?: 'time' | 'left' | null;
          starts_at?: string | null;
          created_at?: string;
          updated_at?: string;
          rematch_of?: string | null;
          acted_at?: string;
          began?: string | null;
          choices?: number[];
        };
        /**
         * Each column is open to an update as far as TypeScript knows. That says nothing about
         * what the database permits to the signed-in user, and a move belongs in a procedure such
         * as `play_circle_move`, which takes the move and not the finished board.
         */
        Update: {
          id?: string;
          constellation_id?: string;
          kind?:
            | 'tictactoe'
            | 'connect4'
            | 'ayo'
            | 'blockade'
            | 'trivia'
            | 'mostlikely'
            | 'thisorthat'
            | 'rather'
            | 'truths'
            | 'story'
            | 'draw'
            | 'hotcold'
            | 'dice'
            | 'truthdare'
            | 'bottle';
          pack?: string | null;
          seats?: number;
          players?: string[];
          status?: 'open' | 'active' | 'won' | 'draw' | 'abandoned';
          board?: number[];
          turn?: string | null;
          round?: number;
          round_at?: string | null;
          scores?: number[];
          progress?: number[];
          winners?: string[];
          moves?: number;
          ended_by?: string | null;
          timed?: boolean;
          deadline?: string | null;
          forfeit?: 'time' | 'left' | null;
          starts_at?: string | null;
          created_at?: string;
          updated_at?: string;
          rematch_of?: string | null;
          acted_at?: string;
          began?: string | null;
          choices?: number[];
        };
        /**
         * The second link leads back to this same table and is one to one: a game has one rematch
         * at most. When two players ask for a rematch at once, two rows that name the same game
         * can't both be stored. Null may repeat, so there is no limit to games that are nobody's
         * rematch.
         */
        Relationships: [
          {
            foreignKeyName: 'circle_games_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'circle_games_rematch_of_fkey';
            columns: ['rematch_of'];
            isOneToOne: true;
            referencedRelation: 'circle_games';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * A room of any of the four kinds, a couple and a direct chat included. The kinds are those
       * of `RoomKind` in room.ts, and other tables call the link to it `constellation_id`.
       */
      constellations: {
        Row: {
          id: string;
          name: string;
          kind: 'friends' | 'family' | 'couple' | 'direct';
          /**
           * Null means that new messages stay, as the matching field of `Room` says. It isn't the
           * same as 0, so test for null and not for a falsy value.
           */
          disappear_seconds: number | null;
          /**
           * Can be null, so a room may have no known creator. A check such as `created_by ===
           * userId` must not run with a missing user id that is null as well, or everybody would
           * pass as the creator.
           */
          created_by: string | null;
          inherited: boolean;
          /**
           * Four `share_` columns stand here, while `memberships` has six: photo and exact
           * position are chosen by the member alone and have no counterpart on the room. Don't
           * loop over one table's names to read the other.
           */
          share_place: boolean;
          share_glow: boolean;
          share_activity: boolean;
          share_battery: boolean;
          created_at: string;
        };
        /**
         * The four `share_` columns have no `?`, so whoever makes a room must decide each of them,
         * and a forgotten one is an error in TypeScript. `name` may be left out but not set to
         * null.
         */
        Insert: {
          id?: string;
          name?: string;
          kind: 'friends' | 'family' | 'couple' | 'direct';
          disappear_seconds?: number | null;
          created_by?: string | null;
          inherited?: boolean;
          share_place: boolean;
          share_glow: boolean;
          share_activity: boolean;
          share_battery: boolean;
          created_at?: string;
        };
        Update: {
          id?: string;
          name?: string;
          kind?: 'friends' | 'family' | 'couple' | 'direct';
          disappear_seconds?: number | null;
          created_by?: string | null;
          inherited?: boolean;
          share_place?: boolean;
          share_glow?: boolean;
          share_activity?: boolean;
          share_battery?: boolean;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'constellations_created_by_fkey';
            columns: ['created_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * One answer of one user to one prompt. The answers of two partners are two rows, which
       * belong together by the room and the `round`.
       */
      couple_answers: {
        Row: {
          id: string;
          constellation_id: string;
          user_id: string;
          /**
           * A text here, while `round` in `circle_games` is a number. The two never compare as
           * equal with `===`, so don't carry one over to the other.
           */
          round: string;
          deck: 'daily' | 'moment' | 'rather' | 'likely' | 'guess' | 'truths' | 'trivia';
          prompt: string;
          /**
           * `Json` itself includes null, so this can be null although the column is not marked as
           * such. Its shape isn't known to TypeScript, and a reader has to check what it got
           * before using it as a text or a number.
           */
          answer: Json;
          /**
           * Kept apart from `answer`, so a skipped prompt still has a row. Counting rows counts
           * those who have dealt with the prompt, and not those who have answered it.
           */
          skipped: boolean;
          created_at: string;
        };
        /**
         * `answer` and `skipped` may both be left out, which makes a skip or a plain answer
         * equally short to write. The prompt is stored as it was asked, in the row itself, and
         * must be sent along.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          user_id: string;
          round: string;
          deck: 'daily' | 'moment' | 'rather' | 'likely' | 'guess' | 'truths' | 'trivia';
          prompt: string;
          answer?: Json;
          skipped?: boolean;
          created_at?: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          user_id?: string;
          round?: string;
          deck?: 'daily' | 'moment' | 'rather' | 'likely' | 'guess' | 'truths' | 'trivia';
          prompt?: string;
          answer?: Json;
          skipped?: boolean;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'couple_answers_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'couple_answers_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * The days that a couple keeps. A room can hold several, as its link is not one to one, so
       * code that looks for the wedding has to search by `kind` and be ready for none.
       */
      couple_dates: {
        Row: {
          id: string;
          constellation_id: string;
          kind: 'together' | 'wedding' | 'other';
          /**
           * Can be null for all three kinds, 'other' included. Whoever shows the date needs words
           * to fall back on.
           */
          label: string | null;
          month: number;
          day: number;
          /**
           * As with birthdays, a missing year still gives a yearly day but no number of years.
           * With the year known, the count is the present year minus this one, less one when the
           * day is still to come.
           */
          year: number | null;
        };
        Insert: {
          id?: string;
          constellation_id: string;
          kind: 'together' | 'wedding' | 'other';
          label?: string | null;
          month: number;
          day: number;
          year?: number | null;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          kind?: 'together' | 'wedding' | 'other';
          label?: string | null;
          month?: number;
          day?: number;
          year?: number | null;
        };
        Relationships: [
          {
            foreignKeyName: 'couple_dates_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * The games of two, kept apart from `circle_games` with columns that look alike but differ
       * in type. A row of one can't be handed to code written for the other without a conversion.
       */
      couple_games: {
        Row: {
          id: string;
          constellation_id: string;
          kind: 'tictactoe' | 'connect4';
          players: string[];
          board: number[];
          turn: string | null;
          /**
           * A number, while `players` holds texts, so it can't be compared with a user's id.
           * `circle_games` answers the same question with a list of texts. Test for null and not
           * for falsy, as 0 is a number like any other.
           */
          winner: number | null;
          moves: number;
          /**
           * Has no 'open': a game in this table has its players from the start, and nobody waits
           * for a seat.
           */
          status: 'active' | 'won' | 'draw' | 'abandoned';
          ended_by: string | null;
          rematch_of: string | null;
          created_at: string;
          updated_at: string;
          began: string;
        };
        /**
         * `players`, `board` and `began` must be given here, where `circle_games` lets them be
         * left out. The caller therefore has to know both the empty board of the kind and who
         * plays before it inserts.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          kind: 'tictactoe' | 'connect4';
          players: string[];
          board: number[];
          turn?: string | null;
          winner?: number | null;
          moves?: number;
          status?: 'active' | 'won' | 'draw' | 'abandoned';
          ended_by?: string | null;
          rematch_of?: string | null;
          created_at?: string;
          updated_at?: string;
          began: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          kind?: 'tictactoe' | 'connect4';
          players?: string[];
          board?: number[];
          turn?: string | null;
          winner?: number | null;
          moves?: number;
          status?: 'active' | 'won' | 'draw' | 'abandoned';
          ended_by?: string | null;
          rematch_of?: string | null;
          created_at?: string;
          updated_at?: string;
          began?: string;
        };
        /**
         * As in `circle_games`, `rematch_of` is unique, so a second rematch of the same game can't
         * be stored. The link stays inside this table, and a couple's game can't be the rematch of
         * a circle's.
         */
        Relationships: [
          {
            foreignKeyName: 'couple_games_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'couple_games_rematch_of_fkey';
            columns: ['rematch_of'];
            isOneToOne: true;
            referencedRelation: 'couple_games';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * Something that a couple wants to remember. The `kind` doesn't force the other columns: a
       * 'photo' whose `media_path` is null fits the type, so check the path and not the kind
       * before loading a picture.
       */
      couple_memories: {
        Row: {
          id: string;
          constellation_id: string;
          author: string;
          kind: 'note' | 'photo' | 'milestone';
          title: string;
          body: string | null;
          media_path: string | null;
          /**
           * The day that the memory is about, in contrast to `created_at`, when it was written
           * down. Sorting by the one or the other gives different orders when somebody adds an old
           * memory later.
           */
          happened_on: string;
          created_at: string;
        };
        /**
         * `author` has to be sent, unlike `sender_user_id` in `secret_messages`, which the
         * database can fill. `happened_on` has no default either, so a form needs a day before it
         * can save.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          author: string;
          kind: 'note' | 'photo' | 'milestone';
          title: string;
          body?: string | null;
          media_path?: string | null;
          happened_on: string;
          created_at?: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          author?: string;
          kind?: 'note' | 'photo' | 'milestone';
          title?: string;
          body?: string | null;
          media_path?: string | null;
          happened_on?: string;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'couple_memories_author_fkey';
            columns: ['author'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'couple_memories_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * A couple's wish or plan, of seven kinds. One that is done stays in the table with
       * `done_by` and `done_at`, so a list of what is still open has to filter.
       */
      couple_plans: {
        Row: {
          id: string;
          constellation_id: string;
          added_by: string;
          kind: 'date' | 'eat' | 'goal' | 'place' | 'watch' | 'try' | 'gift';
          title: string;
          note: string | null;
          /**
           * Date, time and zone are three columns, each of which can be null. A plan with a day
           * and no time is possible, and so is one with neither. An exact moment can be worked out
           * just when all three are there: '19:30' is a different instant in each zone.
           */
          on_date: string | null;
          at_time: string | null;
          tz: string | null;
          /**
           * There is no yes or no for done, just who and when. `set_plan_done` answers with a
           * `done` flag beside `done_by`, which spares its caller from deriving it.
           */
          done_by: string | null;
          done_at: string | null;
          created_at: string;
        };
        /**
         * Room, author, kind and title are enough, so a plan can start as a mere idea and get its
         * day by a later update.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          added_by: string;
          kind: 'date' | 'eat' | 'goal' | 'place' | 'watch' | 'try' | 'gift';
          title: string;
          note?: string | null;
          on_date?: string | null;
          at_time?: string | null;
          tz?: string | null;
          done_by?: string | null;
          done_at?: string | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          added_by?: string;
          kind?: 'date' | 'eat' | 'goal' | 'place' | 'watch' | 'try' | 'gift';
          title?: string;
          note?: string | null;
          on_date?: string | null;
          at_time?: string | null;
          tz?: string | null;
          done_by?: string | null;
          done_at?: string | null;
          created_at?: string;
        };
        /**
         * `added_by` and `done_by` both lead to `profiles`, and they may be two different people.
         * Name the constraint when embedding either, or the query is ambiguous.
         */
        Relationships: [
          {
            foreignKeyName: 'couple_plans_added_by_fkey';
            columns: ['added_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'couple_plans_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'couple_plans_done_by_fkey';
            columns: ['done_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * A roll that was made in a room, kept so that others can read the same result. The result
       * is in `faces`, as numbers.
       */
      couple_rolls: {
        Row: {
          id: string;
          constellation_id: string;
          rolled_by: string;
          kind: 'date' | 'talk' | 'dice' | 'custom';
          faces: number[];
          /**
           * Null when the roll has no list of its own. A reader that wants to turn a number from
           * `faces` into words must handle that case, as well as a number that has no entry in the
           * list.
           */
          options: string[] | null;
          created_at: string;
        };
        Insert: {
          id?: string;
          constellation_id: string;
          rolled_by: string;
          kind: 'date' | 'talk' | 'dice' | 'custom';
          faces: number[];
          options?: string[] | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          rolled_by?: string;
          kind?: 'date' | 'talk' | 'dice' | 'custom';
          faces?: number[];
          options?: string[] | null;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'couple_rolls_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'couple_rolls_rolled_by_fkey';
            columns: ['rolled_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * The look of a couple's room, nine accents to choose from. One row for each room at most:
       * the link is one to one and the row has no id of its own, so the room's id finds it.
       */
      couple_settings: {
        Row: {
          constellation_id: string;
          accent: 'plum' | 'violet' | 'garnet' | 'terracotta' | 'marigold' | 'sage' | 'teal' | 'ocean' | 'slate';
          updated_by: string | null;
          updated_at: string;
        };
        /**
         * `accent` is demanded, so a row without a choice can't exist. A couple that has not
         * chosen shows as no row, and the reader supplies the accent for that.
         */
        Insert: {
          constellation_id: string;
          accent: 'plum' | 'violet' | 'garnet' | 'terracotta' | 'marigold' | 'sage' | 'teal' | 'ocean' | 'slate';
          updated_by?: string | null;
          updated_at?: string;
        };
        Update: {
          constellation_id?: string;
          accent?: 'plum' | 'violet' | 'garnet' | 'terracotta' | 'marigold' | 'sage' | 'teal' | 'ocean' | 'slate';
          updated_by?: string | null;
          updated_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'couple_settings_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: true;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'couple_settings_updated_by_fkey';
            columns: ['updated_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * How the couple describes itself, one row for each room at most. As `status` can't be null,
       * having no status can show just as a missing row, although `set_relationship_status`
       * accepts null as its argument.
       */
      couple_status: {
        Row: {
          constellation_id: string;
          status: 'dating' | 'relationship' | 'engaged' | 'married' | 'complicated';
        };
        Insert: {
          constellation_id: string;
          status: 'dating' | 'relationship' | 'engaged' | 'married' | 'complicated';
        };
        Update: {
          constellation_id?: string;
          status?: 'dating' | 'relationship' | 'engaged' | 'married' | 'complicated';
        };
        Relationships: [
          {
            foreignKeyName: 'couple_status_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: true;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * What one user said to one event. Somebody who hasn't replied has no row, which differs
       * from 'maybe', so the number of those still to answer comes from the members and not from
       * this table.
       */
      event_replies: {
        Row: {
          event_id: string;
          user_id: string;
          reply: 'coming' | 'cannot' | 'maybe';
          /**
           * Filled when it is left out of an insert, but an update leaves it as it was unless it
           * is sent. Whoever changes a reply and wants the new time must name this column too.
           */
          at: string;
        };
        Insert: {
          event_id: string;
          user_id: string;
          reply: 'coming' | 'cannot' | 'maybe';
          at?: string;
        };
        Update: {
          event_id?: string;
          user_id?: string;
          reply?: 'coming' | 'cannot' | 'maybe';
          at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'event_replies_event_id_fkey';
            columns: ['event_id'];
            isOneToOne: false;
            referencedRelation: 'events';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'event_replies_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * Something that a room plans for a moment. `at` is that moment and can't be null, so unlike
       * a couple's plan an event always has its time.
       */
      events: {
        Row: {
          id: string;
          constellation_id: string;
          title: string;
          at: string;
          place_label: string | null;
          note: string | null;
          created_by: string | null;
          created_at: string;
        };
        /**
         * `id` has no `?`: the caller makes it before sending. Since `event_replies` points to
         * this id, it is unique, so sending the same event again after a lost answer can't store
         * it twice.
         */
        Insert: {
          id: string;
          constellation_id: string;
          title: string;
          at: string;
          place_label?: string | null;
          note?: string | null;
          created_by?: string | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          title?: string;
          at?: string;
          place_label?: string | null;
          note?: string | null;
          created_by?: string | null;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'events_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'events_created_by_fkey';
            columns: ['created_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * A signal from one member to one other. Both ends are memberships, so the sender and the
       * receiver belong to rooms and not just to the app, and the ids differ from the user ids
       * that `blocks` or `event_replies` hold.
       */
      flares: {
        Row: {
          id: string;
          constellation_id: string;
          kind: 'home_safe' | 'come_home' | 'free_to_talk' | 'thinking_of_you';
          from_member: string;
          to_member: string;
          /**
           * The answer lives in the same row as the question, so a flare can hold one answer. Null
           * means that there is none so far, and `answered_at` is the column to read for when it
           * came.
           */
          answer: string | null;
          answered_at: string | null;
          created_at: string;
          woken_at: string | null;
        };
        /**
         * The kind and both members must be given along with the room. Nothing in the type checks
         * that the two memberships are of that same room, so take them from its member list.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          kind: 'home_safe' | 'come_home' | 'free_to_talk' | 'thinking_of_you';
          from_member: string;
          to_member: string;
          answer?: string | null;
          answered_at?: string | null;
          created_at?: string;
          woken_at?: string | null;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          kind?: 'home_safe' | 'come_home' | 'free_to_talk' | 'thinking_of_you';
          from_member?: string;
          to_member?: string;
          answer?: string | null;
          answered_at?: string | null;
          created_at?: string;
          woken_at?: string | null;
        };
        /**
         * Two links lead to `memberships`. An embedded query has to name `flares_from_member_fkey`
         * or `flares_to_member_fkey`, and mixing them up turns the direction of the flare round
         * without any error.
         */
        Relationships: [
          {
            foreignKeyName: 'flares_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'flares_from_member_fkey';
            columns: ['from_member'];
            isOneToOne: false;
            referencedRelation: 'memberships';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'flares_to_member_fkey';
            columns: ['to_member'];
            isOneToOne: false;
            referencedRelation: 'memberships';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * One step towards a goal. The row has no room of its own: its room is found through
       * `goal_id`, and so a query by room has to go by way of `goals`.
       */
      goal_contributions: {
        Row: {
          id: string;
          goal_id: string;
          /**
           * Can be null, so a contribution may count without a known person. Grouping by user must
           * keep a place for null, or the parts add up to less than the whole.
           */
          user_id: string | null;
          amount: number;
          note: string | null;
          at: string;
        };
        Insert: {
          id?: string;
          goal_id: string;
          user_id?: string | null;
          amount: number;
          note?: string | null;
          at?: string;
        };
        Update: {
          id?: string;
          goal_id?: string;
          user_id?: string | null;
          amount?: number;
          note?: string | null;
          at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'goal_contributions_goal_id_fkey';
            columns: ['goal_id'];
            isOneToOne: false;
            referencedRelation: 'goals';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'goal_contributions_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * Three kinds in one table, with a target in money and a target in days side by side. Which
       * of the two matters depends on `kind`, and TypeScript doesn't connect them: a 'sum' with a
       * null `target_amount` passes.
       */
      goals: {
        Row: {
          id: string;
          constellation_id: string;
          title: string;
          kind: 'sum' | 'days' | 'streak';
          /**
           * Test for null before dividing by it to get a share. With contributions of 30 and a
           * target of 120 the share is 0.25, while a null target would count as 0 in the
           * arithmetic and give Infinity.
           */
          target_amount: number | null;
          target_days: number | null;
          /**
           * Never null, also for goals that count days, where it has no bearing. Its being there
           * is thus no sign that the goal is about money.
           */
          currency: string;
          due_on: string | null;
          created_by: string | null;
          created_at: string;
          closed_at: string | null;
          /**
           * Stands beside `closed_at`, and the two are separate columns. An update that closes a
           * goal by hand has to set both, or readers that look at one disagree with readers that
           * look at the other.
           */
          status: 'open' | 'closed';
        };
        /**
         * Title, room and kind suffice. No target is demanded, so a form that needs one must check
         * for itself before it inserts.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          title: string;
          kind: 'sum' | 'days' | 'streak';
          target_amount?: number | null;
          target_days?: number | null;
          currency?: string;
          due_on?: string | null;
          created_by?: string | null;
          created_at?: string;
          closed_at?: string | null;
          status?: 'open' | 'closed';
        };
        Update: {
          id?: string;
          constellation_id?: string;
          title?: string;
          kind?: 'sum' | 'days' | 'streak';
          target_amount?: number | null;
          target_days?: number | null;
          currency?: string;
          due_on?: string | null;
          created_by?: string | null;
          created_at?: string;
          closed_at?: string | null;
          status?: 'open' | 'closed';
        };
        Relationships: [
          {
            foreignKeyName: 'goals_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'goals_created_by_fkey';
            columns: ['created_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * A code that leads into a room. The link isn't one to one, so a room can have several codes
       * at a time, and finding one doesn't mean that it is the newest.
       */
      join_codes: {
        Row: {
          code: string;
          constellation_id: string;
          created_at: string;
          expires_at: string;
        };
        /**
         * `expires_at` has neither a default nor null, so there is no code without an end and the
         * maker of the code decides how long it lasts. `created_at` is filled, and the two times
         * may come from different clocks.
         */
        Insert: {
          code: string;
          constellation_id: string;
          created_at?: string;
          expires_at: string;
        };
        Update: {
          code?: string;
          constellation_id?: string;
          created_at?: string;
          expires_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'join_codes_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * One line of a shared list. As with plans, being done is told by `done_by` and `done_at`
       * and not by a flag, so taking the tick away means setting both back to null in one update.
       */
      list_items: {
        Row: {
          id: string;
          list_id: string;
          body: string;
          done_by: string | null;
          done_at: string | null;
          added_by: string | null;
          created_at: string;
        };
        /**
         * `added_by` may be left out or null, and the insert succeeds all the same. If the list is
         * to show who added a line, the caller has to send it.
         */
        Insert: {
          id?: string;
          list_id: string;
          body: string;
          done_by?: string | null;
          done_at?: string | null;
          added_by?: string | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          list_id?: string;
          body?: string;
          done_by?: string | null;
          done_at?: string | null;
          added_by?: string | null;
          created_at?: string;
        };
        /**
         * Two of the three links lead to `profiles` and need the constraint's name when embedded.
         * The room is not among them, since an item belongs to a room just through its list.
         */
        Relationships: [
          {
            foreignKeyName: 'list_items_added_by_fkey';
            columns: ['added_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'list_items_done_by_fkey';
            columns: ['done_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'list_items_list_id_fkey';
            columns: ['list_id'];
            isOneToOne: false;
            referencedRelation: 'lists';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * The head of a list, with its lines in `list_items`. Reading a list whole takes both
       * tables, and a new list has to be stored before its first line, whose `list_id` must exist.
       */
      lists: {
        Row: {
          id: string;
          constellation_id: string;
          title: string;
          created_by: string | null;
          created_at: string;
        };
        Insert: {
          id?: string;
          constellation_id: string;
          title: string;
          created_by?: string | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          title?: string;
          created_by?: string | null;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'lists_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'lists_created_by_fkey';
            columns: ['created_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * One person in one room, and the table that much else hangs on: beacons, flares, sparks and
       * movement watches all point to its id. Someone who leaves and joins again may get a new id,
       * so ids that are kept on the phone can be out of date.
       */
      memberships: {
        Row: {
          id: string;
          constellation_id: string;
          user_id: string;
          /**
           * Plain text, while `constellations.kind` is one of four words. TypeScript doesn't
           * notice a misspelt word here, so compare against `RoomKind` values and not against
           * loose strings.
           */
          room_kind: string;
          role: 'host' | 'member';
          is_admin: boolean;
          joined_at: string;
          /**
           * The six `share_` columns match the words of `Layer` in room.ts, each with the prefix
           * in front. They hold for this room alone, so switching one off here leaves the other
           * rooms as they are.
           */
          share_place: boolean;
          share_glow: boolean;
          share_activity: boolean;
          share_battery: boolean;
          share_photo: boolean;
          share_exact: boolean;
          /**
           * Together with `share_battery` this gives four combinations, while `BatteryMode` in
           * presence.ts has three words. Code that turns one into the other should look at
           * `share_battery` first, because without it there is nothing for the second flag to
           * narrow.
           */
          battery_when_low: boolean;
          blur_at_home: boolean;
          keep_history: boolean;
        };
        /**
         * Five of the `share_` columns must be decided on joining. `share_exact` is the sixth and
         * may be left out, so code that relies on a certain value for it should send that value
         * and not trust to the default.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          user_id: string;
          room_kind: string;
          role?: 'host' | 'member';
          is_admin?: boolean;
          joined_at?: string;
          share_place: boolean;
          share_glow: boolean;
          share_activity: boolean;
          share_battery: boolean;
          share_photo: boolean;
          share_exact?: boolean;
          battery_when_low?: boolean;
          blur_at_home?: boolean;
          keep_history?: boolean;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          user_id?: string;
          room_kind?: string;
          role?: 'host' | 'member';
          is_admin?: boolean;
          joined_at?: string;
          share_place?: boolean;
          share_glow?: boolean;
          share_activity?: boolean;
          share_battery?: boolean;
          share_photo?: boolean;
          share_exact?: boolean;
          battery_when_low?: boolean;
          blur_at_home?: boolean;
          keep_history?: boolean;
        };
        /**
         * The pair of room and user occurs once, which follows from `watch_history`: its foreign
         * key points to these two columns together, and Postgres demands that such a target be
         * unique. So a room and a user are enough to find the membership.
         */
        Relationships: [
          {
            foreignKeyName: 'memberships_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'memberships_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * One user's reaction to one message. There is no id, so live updates and deletions have to
       * be matched by message and user.
       */
      message_reactions: {
        Row: {
          constellation_id: string;
          message_id: string;
          user_id: string;
          /**
           * Can be null, so a row may exist without a visible reaction. Count the rows that have
           * an emoji and not all rows. `set_reaction` likewise accepts null for its emoji.
           */
          emoji: string | null;
          created_at: string;
        };
        Insert: {
          constellation_id: string;
          message_id: string;
          user_id: string;
          emoji?: string | null;
          created_at?: string;
        };
        Update: {
          constellation_id?: string;
          message_id?: string;
          user_id?: string;
          emoji?: string | null;
          created_at?: string;
        };
        /**
         * The room's id is a column but not a foreign key here. It serves for filtering by room
         * without a detour through `messages`, and whoever inserts must take it from the message
         * itself.
         */
        Relationships: [
          {
            foreignKeyName: 'message_reactions_message_id_fkey';
            columns: ['message_id'];
            isOneToOne: false;
            referencedRelation: 'messages';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'message_reactions_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * A message that one user has marked. Whether a message is starred is a question about a
       * user and a message, so the same message can be starred for one and not for another.
       */
      message_stars: {
        Row: {
          user_id: string;
          message_id: string;
          constellation_id: string;
          created_at: string;
        };
        /**
         * `user_id` may be left out, although it can't be null: the database fills it. In
         * `message_reactions` the same column is demanded, so the two inserts can't share one
         * helper without that difference.
         */
        Insert: {
          user_id?: string;
          message_id: string;
          constellation_id: string;
          created_at?: string;
        };
        Update: {
          user_id?: string;
          message_id?: string;
          constellation_id?: string;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'message_stars_message_id_fkey';
            columns: ['message_id'];
            isOneToOne: false;
            referencedRelation: 'messages';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'message_stars_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * One row for a message of whatever kind, with a group of columns for each: `media_`,
       * `file_`, `call_`, `invite_`, `game_` and `countdown_`. Id, room, kind and time are the
       * sole columns that can't be null. For the rest, `kind` suggests which to expect, and the
       * value itself has to be tested.
       */
      messages: {
        Row: {
          id: string;
          constellation_id: string;
          /**
           * The sender appears twice, as a membership and as a user, and both can be null. Neither
           * is a foreign key, so the person may be gone while the message is still there. Use the
           * user's id to tell one's own messages, as that doesn't depend on the room.
           */
          sender_member_id: string | null;
          sender_user_id: string | null;
          /**
           * Plain text and not a list of words, so TypeScript can't warn of a kind that nobody
           * handles. A switch over it needs a default branch that still shows something sensible.
           */
          kind: string;
          body: string | null;
          media_path: string | null;
          media_ms: number | null;
          media_thumb_path: string | null;
          /**
           * `Json | null` is the same as `Json` to TypeScript, which already contains null. The
           * peaks may come as anything that JSON can hold, so a reader must check that it has a
           * list of numbers before drawing them.
           */
          media_peaks: Json | null;
          file_name: string | null;
          file_size: number | null;
          file_mime: string | null;
          /**
           * Like `sticker`, untyped content in the row. The mapper test leaves these two out of
           * its size limit because they are passed on as they come, so whatever uses them has to
           * check the shape.
           */
          gif: Json | null;
          sticker: Json | null;
          flare_id: string | null;
          /**
           * The id of another message without a foreign key behind it. The message that was
           * replied to may be missing, and the reply has to be shown all the same.
           */
          reply_to: string | null;
          created_at: string;
          /**
           * A row can carry this and still be read, so a deleted message isn't simply absent.
           * Likewise a row may still be there after `expires_at`. Look at both before showing the
           * body.
           */
          deleted_at: string | null;
          expires_at: string | null;
          /**
           * The `call_` columns turn a message into the record of a call. They can be null one by
           * one, so a call without `call_seconds` is possible and needs a text that does without
           * the length.
           */
          call_media: 'audio' | 'video' | null;
          call_outcome: 'completed' | 'missed' | 'declined' | 'failed' | null;
          call_seconds: number | null;
          call_started_at: string | null;
          call_group: boolean | null;
          call_people: string[] | null;
          /**
           * Yes, no or null: null says that nothing was recorded. `!call_cancelled` is true for
           * both no and null, so write `=== false` where the difference matters. The same holds
           * for `call_busy` and `call_group`.
           */
          call_cancelled: boolean | null;
          call_busy: boolean | null;
          invite_id: string | null;
          invite_kind: 'couple' | 'circle' | null;
          invite_from: string | null;
          invite_to: string | null;
          invite_circle: string | null;
          invite_circle_name: string | null;
          /**
           * Changes while the message stays, so a card that was drawn as 'open' can be answered or
           * withdrawn later. Keep listening for updates of the row and not just for new rows.
           */
          invite_state: 'open' | 'accepted' | 'declined' | 'withdrawn' | 'closed' | null;
          /**
           * Without a foreign key, so the game may be gone. Read it along with `game_scope`:
           * `PushTap` in push.ts names a game the same way, by an id and a scope.
           */
          game_id: string | null;
          game_scope: 'couple' | 'circle' | null;
          game_kind: string | null;
          game_from: string | null;
          countdown_plan: string | null;
          countdown_days: number | null;
          /**
           * Can be null, which must be handled before calling `includes`. Null and an empty list
           * both name nobody.
           */
          hidden_from: string[] | null;
        };
        /**
         * The room is the one column that must be given. Even `kind` may be left out and is
         * filled, so a message that forgets its kind is stored without an error under the default
         * one.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          sender_member_id?: string | null;
          sender_user_id?: string | null;
          kind?: string;
          body?: string | null;
          media_path?: string | null;
          media_ms?: number | null;
          media_thumb_path?: string | null;
          media_peaks?: Json | null;
          file_name?: string | null;
          file_size?: number | null;
          file_mime?: string | null;
          gif?: Json | null;
          sticker?: Json | null;
          flare_id?: string | null;
          reply_to?: string | null;
          created_at?: string;
          deleted_at?: string | null;
          expires_at?: string | null;
          call_media?: 'audio' | 'video' | null;
          call_outcome?: 'completed' | 'missed' | 'declined' | 'failed' | null;
          call_seconds?: number | null;
          call_started_at?: string | null;
          call_group?: boolean | null;
          call_people?: string[] | null;
          call_cancelled?: boolean | null;
          call_busy?: boolean | null;
          invite_id?: string | null;
          invite_kind?: 'couple' | 'circle' | null;
          invite_from?: string | null;
          invite_to?: string | null;
          invite_circle?: string | null;
          invite_circle_name?: string | null;
          invite_state?: 'open' | 'accepted' | 'declined' | 'withdrawn' | 'closed' | null;
          game_id?: string | null;
          game_scope?: 'couple' | 'circle' | null;
          game_kind?: string | null;
          game_from?: string | null;
          countdown_plan?: string | null;
          countdown_days?: number | null;
          hidden_from?: string[] | null;
        };
        /**
         * The time columns are texts, as they are on reading. A `Date` has to be turned into an
         * ISO text first, or TypeScript refuses it.
         */
        Update: {
          id?: string;
          constellation_id?: string;
          sender_member_id?: string | null;
          sender_user_id?: string | null;
          kind?: string;
          body?: string | null;
          media_path?: string | null;
          media_ms?: number | null;
          media_thumb_path?: string | null;
          media_peaks?: Json | null;
          file_name?: string | null;
          file_size?: number | null;
          file_mime?: string | null;
          gif?: Json | null;
          sticker?: Json | null;
          flare_id?: string | null;
          reply_to?: string | null;
          created_at?: string;
          deleted_at?: string | null;
          expires_at?: string | null;
          call_media?: 'audio' | 'video' | null;
          call_outcome?: 'completed' | 'missed' | 'declined' | 'failed' | null;
          call_seconds?: number | null;
          call_started_at?: string | null;
          call_group?: boolean | null;
          call_people?: string[] | null;
          call_cancelled?: boolean | null;
          call_busy?: boolean | null;
          invite_id?: string | null;
          invite_kind?: 'couple' | 'circle' | null;
          invite_from?: string | null;
          invite_to?: string | null;
          invite_circle?: string | null;
          invite_circle_name?: string | null;
          invite_state?: 'open' | 'accepted' | 'declined' | 'withdrawn' | 'closed' | null;
          game_id?: string | null;
          game_scope?: 'couple' | 'circle' | null;
          game_kind?: string | null;
          game_from?: string | null;
          countdown_plan?: string | null;
          countdown_days?: number | null;
          hidden_from?: string[] | null;
        };
        /**
         * The room is the sole foreign key. Ids such as `reply_to`, `flare_id` and `invite_id` are
         * bare values, so no query can embed their rows through this list, and each needs a lookup
         * of its own that may find nothing.
         */
        Relationships: [
          {
            foreignKeyName: 'messages_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * Who wants to hear about whose movement. The two ends are of different sorts: the watched
       * one is a membership, the watcher a user. Passing a user's id for both compiles, as both
       * are texts, and fails at the foreign key.
       */
      movement_watches: {
        Row: {
          subject_member_id: string;
          watcher_id: string;
          /**
           * Null as long as no alert is noted. The row can remain after an alert, so its mere
           * existence doesn't say whether the watcher has already been told.
           */
          alerted_at: string | null;
          created_at: string;
        };
        Insert: {
          subject_member_id: string;
          watcher_id: string;
          alerted_at?: string | null;
          created_at?: string;
        };
        Update: {
          subject_member_id?: string;
          watcher_id?: string;
          alerted_at?: string | null;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'movement_watches_subject_member_id_fkey';
            columns: ['subject_member_id'];
            isOneToOne: false;
            referencedRelation: 'memberships';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'movement_watches_watcher_id_fkey';
            columns: ['watcher_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * What one user wants to be notified of. Each switch is a plain yes or no, and what a switch
       * stands for in code is told by whoever reads it, not by this type.
       */
      notification_prefs: {
        Row: {
          user_id: string;
          calls: boolean;
          flares: boolean;
          battery_low: boolean;
          moments: boolean;
          lit_nearby: boolean;
          light_reminders: boolean;
          quiet_on: boolean;
          /**
           * The unit of start and end is not part of the type, so take it from the code that
           * writes them. If the end is the smaller number, the quiet time may run over midnight,
           * and a simple `start <= now && now < end` would then match at no time.
           */
          quiet_start: number;
          quiet_end: number;
          quiet_days: number[];
          quiet_flares: boolean;
          quiet_hold_first_light: boolean;
          tz: string;
          previews: boolean;
        };
        /**
         * The user's id is enough to make a full row, as all the settings are filled. The defaults
         * live in the database, so a screen that shows settings before a row exists must carry the
         * same ones.
         */
        Insert: {
          user_id: string;
          calls?: boolean;
          flares?: boolean;
          battery_low?: boolean;
          moments?: boolean;
          lit_nearby?: boolean;
          light_reminders?: boolean;
          quiet_on?: boolean;
          quiet_start?: number;
          quiet_end?: number;
          quiet_days?: number[];
          quiet_flares?: boolean;
          quiet_hold_first_light?: boolean;
          tz?: string;
          previews?: boolean;
        };
        Update: {
          user_id?: string;
          calls?: boolean;
          flares?: boolean;
          battery_low?: boolean;
          moments?: boolean;
          lit_nearby?: boolean;
          light_reminders?: boolean;
          quiet_on?: boolean;
          quiet_start?: number;
          quiet_end?: number;
          quiet_days?: number[];
          quiet_flares?: boolean;
          quiet_hold_first_light?: boolean;
          tz?: string;
          previews?: boolean;
        };
        /**
         * Empty although there is a `user_id`: no foreign key is listed for it. A profile can't be
         * embedded from here and has to be read by a query of its own.
         */
        Relationships: [];
      };
      /**
       * The public side of a user, which most of the links for people in other tables lead to. The
       * id is the user's id, in contrast to the ids of `memberships`.
       */
      profiles: {
        Row: {
          id: string;
          display_name: string;
          hex_tone: string;
          /**
           * A path and not an address that can be loaded. `PresenceEntry` has a `photoUri`, so a
           * step in between must make the one from the other, and null has to pass through it.
           */
          photo_path: string | null;
          created_at: string;
        };
        Insert: {
          id: string;
          display_name: string;
          /**
           * `never` makes it an error to send a value for this column: it can be read but the
           * database makes it. Someone who copies a whole profile into an insert has to take it
           * out first.
           */
          hex_tone?: never;
          photo_path?: string | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          display_name?: string;
          /**
           * Excluded from updates as well, so there is no way to set the tone through this table's
           * types. After a change to the profile, read the tone again and don't assume the old
           * one.
           */
          hex_tone?: never;
          photo_path?: string | null;
          created_at?: string;
        };
        Relationships: [];
      };
      /**
       * A complaint of a user about a message, a member, a spark, a room or a person. Those five
       * are separate columns that can all be null, and which of them are filled says what the
       * report is about.
       */
      reports: {
        Row: {
          id: string;
          reporter_id: string;
          reason: 'harassment' | 'threat' | 'sexual' | 'spam' | 'impersonation' | 'other';
          note: string | null;
          message_id: string | null;
          subject_member: string | null;
          constellation_id: string | null;
          spark_id: string | null;
          subject_user: string | null;
          /**
           * Holds what was recorded with the report in a free form. Readers have to check it piece
           * by piece, since older rows may be shaped otherwise than newer ones.
           */
          evidence: Json | null;
          created_at: string;
        };
        /**
         * Just the reason is demanded. `reporter_id` can be left out though it is never null, so
         * the database knows who reports. A report without any subject would pass the type, so the
         * form has to see to it.
         */
        Insert: {
          id?: string;
          reporter_id?: string;
          reason: 'harassment' | 'threat' | 'sexual' | 'spam' | 'impersonation' | 'other';
          note?: string | null;
          message_id?: string | null;
          subject_member?: string | null;
          constellation_id?: string | null;
          spark_id?: string | null;
          subject_user?: string | null;
          evidence?: Json | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          reporter_id?: string;
          reason?: 'harassment' | 'threat' | 'sexual' | 'spam' | 'impersonation' | 'other';
          note?: string | null;
          message_id?: string | null;
          subject_member?: string | null;
          constellation_id?: string | null;
          spark_id?: string | null;
          subject_user?: string | null;
          evidence?: Json | null;
          created_at?: string;
        };
        /**
         * No links at all, so what is reported may disappear while the report stays. Take each of
         * its ids as a hint that a lookup can miss.
         */
        Relationships: [];
      };
      /**
       * A call, or watching together, that is set for later. It is also a proposal that others can
       * accept or decline, so `status` has to be read before a plan is treated as agreed.
       */
      scheduled_calls: {
        Row: {
          id: string;
          constellation_id: string;
          created_by: string;
          starts_at: string;
          kind: 'audio' | 'video' | 'watch';
          ring_everyone: boolean;
          /**
           * With a weekly plan one row stands for many occasions. `starts_at` alone then doesn't
           * give the next one: seven days have to be added until the result lies in the future.
           */
          weekly: boolean;
          /**
           * Empty or filled, but not null. It stands beside `ring_everyone`, so an empty list need
           * not mean that nobody is rung: check that flag first.
           */
          invitees: string[];
          video_id: string | null;
          /**
           * Null when the plan hasn't rung. For a weekly plan an older time here may belong to an
           * earlier week, so compare it with the occasion in question and don't just test whether
           * it is set.
           */
          last_rung_at: string | null;
          status: 'proposed' | 'accepted' | 'declined' | 'expired' | 'cancelled' | 'ended';
          turn_of: string | null;
          proposed_by: string | null;
          /**
           * The message that shows the plan in the chat, without a foreign key. It can be null,
           * and the message can be gone, while the plan is still valid.
           */
          card_message_id: string | null;
          created_at: string;
        };
        /**
         * Room, creator, start and kind must be given. `status` is filled when it is left out, so
         * whoever wants a plan to begin in a certain state should say so.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          created_by: string;
          starts_at: string;
          kind: 'audio' | 'video' | 'watch';
          ring_everyone?: boolean;
          weekly?: boolean;
          invitees?: string[];
          video_id?: string | null;
          last_rung_at?: string | null;
          status?: 'proposed' | 'accepted' | 'declined' | 'expired' | 'cancelled' | 'ended';
          turn_of?: string | null;
          proposed_by?: string | null;
          card_message_id?: string | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          created_by?: string;
          starts_at?: string;
          kind?: 'audio' | 'video' | 'watch';
          ring_everyone?: boolean;
          weekly?: boolean;
          invitees?: string[];
          video_id?: string | null;
          last_rung_at?: string | null;
          status?: 'proposed' | 'accepted' | 'declined' | 'expired' | 'cancelled' | 'ended';
          turn_of?: string | null;
          proposed_by?: string | null;
          card_message_id?: string | null;
          created_at?: string;
        };
        /**
         * Just the room and the creator are linked. `turn_of` and `proposed_by` are texts without
         * a constraint, and no name can be embedded for them.
         */
        Relationships: [
          {
            foreignKeyName: 'scheduled_calls_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'scheduled_calls_created_by_fkey';
            columns: ['created_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * The key that others need in order to write to a user in secret. The row names a device
       * too, so a key is valid for the user on that device and not for the person at large.
       */
      secret_keys: {
        Row: {
          user_id: string;
          device_id: string;
          public_key: string;
          /**
           * Can be null, so a key isn't necessarily tied to a session. A comparison with the
           * current session has to allow for that.
           */
          session_id: string | null;
        };
        Insert: {
          user_id: string;
          device_id: string;
          public_key: string;
          session_id?: string | null;
        };
        Update: {
          user_id?: string;
          device_id?: string;
          public_key?: string;
          session_id?: string | null;
        };
        /**
         * One to one on the user: there is one key for each user, not one for each device. When a
         * second device publishes its key, the row can hold that one or the old one, but not both.
         */
        Relationships: [
          {
            foreignKeyName: 'secret_keys_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: true;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * Messages of the secret chat, in a table apart from `messages`. Beside the ids and the time
       * there is just `envelope`, so anything else, such as a kind or a reply, has to be inside it
       * to exist at all.
       */
      secret_messages: {
        Row: {
          id: string;
          constellation_id: string;
          sender_user_id: string;
          envelope: string;
          created_at: string;
        };
        /**
         * The sender may be left out and is then filled by the database. The envelope has to be
         * complete, as there is no column in which to store a part that is missing.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          sender_user_id?: string;
          envelope: string;
          created_at?: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          sender_user_id?: string;
          envelope?: string;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'secret_messages_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'secret_messages_sender_user_id_fkey';
            columns: ['sender_user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * Who has seen which spark, one row for a pair. `mark_spark_seen` needs just the spark,
       * while a direct insert has to name the user as well.
       */
      spark_views: {
        Row: {
          spark_id: string;
          user_id: string;
          seen_at: string;
        };
        Insert: {
          spark_id: string;
          user_id: string;
          seen_at?: string;
        };
        Update: {
          spark_id?: string;
          user_id?: string;
          seen_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'spark_views_spark_id_fkey';
            columns: ['spark_id'];
            isOneToOne: false;
            referencedRelation: 'sparks';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'spark_views_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * A moment that a member shares for a while: text, photo or video. `author_member` is a
       * membership, so the same person has different author ids in different rooms.
       */
      sparks: {
        Row: {
          id: string;
          constellation_id: string;
          author_member: string;
          /**
           * Not null for photos and videos either, where the words may be in `caption` instead. An
           * empty text is thus possible and has to be handled when the body is shown.
           */
          body: string;
          kind: 'text' | 'photo' | 'video';
          caption: string | null;
          media_path: string | null;
          duration_ms: number | null;
          /**
           * Where the caption stands, across and down. Each can be null by itself, so a reader
           * needs a usual place to fall back on when either is missing.
           */
          caption_x: number | null;
          caption_y: number | null;
          /**
           * Look and ground of a text, each from a fixed list or null. `style_moment` takes both
           * as plain texts, so a word outside these lists gets past TypeScript there and not here.
           */
          text_font: 'clean' | 'serif' | 'strong' | 'hand' | 'type' | 'script' | null;
          text_ground: 'plum' | 'sunset' | 'ocean' | 'forest' | 'dusk' | 'ember' | 'rose' | 'night' | null;
          created_at: string;
          expires_at: string;
        };
        /**
         * `expires_at` must be given by the caller, since a spark without an end can't be stored.
         * `body` may be left out and becomes a text all the same.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          author_member: string;
          body?: string;
          kind: 'text' | 'photo' | 'video';
          caption?: string | null;
          media_path?: string | null;
          duration_ms?: number | null;
          caption_x?: number | null;
          caption_y?: number | null;
          text_font?: 'clean' | 'serif' | 'strong' | 'hand' | 'type' | 'script' | null;
          text_ground?: 'plum' | 'sunset' | 'ocean' | 'forest' | 'dusk' | 'ember' | 'rose' | 'night' | null;
          created_at?: string;
          expires_at: string;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          author_member?: string;
          body?: string;
          kind?: 'text' | 'photo' | 'video';
          caption?: string | null;
          media_path?: string | null;
          duration_ms?: number | null;
          caption_x?: number | null;
          caption_y?: number | null;
          text_font?: 'clean' | 'serif' | 'strong' | 'hand' | 'type' | 'script' | null;
          text_ground?: 'plum' | 'sunset' | 'ocean' | 'forest' | 'dusk' | 'ember' | 'rose' | 'night' | null;
          created_at?: string;
          expires_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'sparks_author_member_fkey';
            columns: ['author_member'];
            isOneToOne: false;
            referencedRelation: 'memberships';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'sparks_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: false;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * The stickers that a user has collected. `bytes` is the size of the file, which allows
       * adding up how much a tray takes without opening the files.
       */
      sticker_tray: {
        Row: {
          id: string;
          user_id: string;
          path: string;
          shape: 'circle' | 'square';
          label: string | null;
          bytes: number;
          created_at: string;
        };
        Insert: {
          id: string;
          user_id?: string;
          /**
           * Sending a path is an error, yet a row always has one, so the database makes it. Take
           * the path from the stored row and don't build it a second time on the phone, where the
           * two could come apart.
           */
          path?: never;
          shape: 'circle' | 'square';
          label?: string | null;
          bytes: number;
          created_at?: string;
        };
        Update: {
          id?: string;
          user_id?: string;
          path?: never;
          shape?: 'circle' | 'square';
          label?: string | null;
          bytes?: number;
          created_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'sticker_tray_user_id_fkey';
            columns: ['user_id'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
      /**
       * How far one user has come with one item in one room. `item_key` names the item whatever
       * its `source`, so look up by it and not by `video_id` or `url`, which can both be null.
       */
      watch_history: {
        Row: {
          id: string;
          constellation_id: string;
          user_id: string;
          item_key: string;
          source: string;
          video_id: string | null;
          url: string | null;
          title: string | null;
          /**
           * In seconds, as is `duration_s`. The length can be null, so a progress bar needs a
           * check first: 90 of 360 seconds is a quarter, but with no length there is no share to
           * show.
           */
          position_s: number;
          duration_s: number | null;
          together: boolean;
          finished: boolean;
          thumbnail_url: string | null;
          source_name: string | null;
          updated_at: string;
          together_at: string | null;
          alone_at: string | null;
        };
        /**
         * The two flags and the position have no default, so each save has to state all three. The
         * titles and pictures may be left out, and a reader must manage without them.
         */
        Insert: {
          id?: string;
          constellation_id: string;
          user_id: string;
          item_key: string;
          source: string;
          video_id?: string | null;
          url?: string | null;
          title?: string | null;
          position_s: number;
          duration_s?: number | null;
          together: boolean;
          finished: boolean;
          thumbnail_url?: string | null;
          source_name?: string | null;
          updated_at?: string;
          together_at?: string | null;
          alone_at?: string | null;
        };
        Update: {
          id?: string;
          constellation_id?: string;
          user_id?: string;
          item_key?: string;
          source?: string;
          video_id?: string | null;
          url?: string | null;
          title?: string | null;
          position_s?: number;
          duration_s?: number | null;
          together?: boolean;
          finished?: boolean;
          thumbnail_url?: string | null;
          source_name?: string | null;
          updated_at?: string;
          together_at?: string | null;
          alone_at?: string | null;
        };
        /**
         * Room and user together point to a membership, and no profile is linked directly. So a
         * history can't be written for someone who is not a member of that room, and the order of
         * the two columns in both lists has to agree.
         */
        Relationships: [
          {
            foreignKeyName: 'watch_history_constellation_id_user_id_fkey';
            columns: ['constellation_id', 'user_id'];
            isOneToOne: false;
            referencedRelation: 'memberships';
            referencedColumns: ['constellation_id', 'user_id'];
          },
        ];
      };
      /**
       * What a room is watching now. There is one row for each room at most, so starting something
       * else replaces the row, and two people who start at once write over each other.
       */
      watch_sessions: {
        Row: {
          constellation_id: string;
          source: string;
          video_id: string | null;
          url: string | null;
          title: string | null;
          duration_s: number | null;
          /**
           * The position as it was when the row was written. While `paused` is false the film goes
           * on but this number doesn't, so it has to be read together with `updated_at`.
           */
          position_s: number;
          paused: boolean;
          updated_by: string | null;
          updated_at: string;
        };
        Insert: {
          constellation_id: string;
          source: string;
          video_id?: string | null;
          url?: string | null;
          title?: string | null;
          duration_s?: number | null;
          position_s: number;
          paused: boolean;
          updated_by?: string | null;
          updated_at?: string;
        };
        /**
         * Position, pause and `updated_at` describe one moment together. An update that changes
         * the position and keeps the old time leaves a row whose parts don't fit each other.
         */
        Update: {
          constellation_id?: string;
          source?: string;
          video_id?: string | null;
          url?: string | null;
          title?: string | null;
          duration_s?: number | null;
          position_s?: number;
          paused?: boolean;
          updated_by?: string | null;
          updated_at?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'watch_sessions_constellation_id_fkey';
            columns: ['constellation_id'];
            isOneToOne: true;
            referencedRelation: 'constellations';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'watch_sessions_updated_by_fkey';
            columns: ['updated_by'];
            isOneToOne: false;
            referencedRelation: 'profiles';
            referencedColumns: ['id'];
          },
        ];
      };
    };
    /**
     * A mapped type over `never` has no keys, so this is an empty set and any name of a view is an
     * error. `Enums` and `CompositeTypes` below are written the same way.
     */
    Views: { [_ in never]: never };
    /** What a procedure answers can also be null wherever its SQL lets it be: Postgres does not tell. */
    Functions: {
      /**
       * How to read the entries that follow: `Args` are passed by name and not by order, and a `?`
       * marks one that may be left out. `Returns: undefined` means no answer beyond success or an
       * error. A `Returns` that ends in `[]` is a list of rows, also where one row is expected, so
       * take the first and be ready for none.
       */
      add_member: {
        Args: {
          p_constellation: string;
          p_user: string;
        };
        Returns: string;
      };
      /**
       * Works on a request and not on a room. The id is the `request_id` that `game_reset_state`
       * answers, and `cancel_score_reset` takes the same one.
       */
      agree_score_reset: {
        Args: {
          p_request: string;
        };
        Returns: string;
      };
      /**
       * `p_answer` is any text to TypeScript, so the accepted words have to be looked up in the
       * SQL. `p_starts_at` may be left out when the answer brings no other time.
       */
      answer_call_plan: {
        Args: {
          p_plan: string;
          p_answer: string;
          p_starts_at?: string | null;
        };
        Returns: string;
      };
      /**
       * Question and pick are numbers, so the client refers to what it was shown by position. The
       * answer is a yes or no, and it can come as null too.
       */
      answer_circle_question: {
        Args: {
          p_game: string;
          p_question: number;
          p_pick: number;
        };
        Returns: boolean;
      };
      /**
       * The result is in `outcome`, a text. A call that raises no error hasn't necessarily let the
       * user in, so read the outcome before opening the room. `answer_join_request` has the same
       * shape for the opposite direction.
       */
      answer_invitation: {
        Args: {
          p_invitation: string;
          p_accept: boolean;
        };
        Returns: {
          outcome: string;
          circle: string;
        }[];
      };
      answer_join_request: {
        Args: {
          p_request: string;
          p_accept: boolean;
        };
        Returns: {
          outcome: string;
          circle: string;
        }[];
      };
      begin_circle_game: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      /**
       * `year` is typed as a number, but the column behind a birthday can be null, so it has to be
       * tested here too. A list comes back, and it can be empty.
       */
      birthday_of: {
        Args: {
          p_user: string;
        };
        Returns: {
          month: number;
          day: number;
          year: number;
        }[];
      };
      /**
       * Beside the cell it wants the number of moves, as does `bk_wall`. The client has to pass
       * the count from the game that it shows, and therefore must keep its copy of the row up to
       * date before each step.
       */
      bk_step: {
        Args: {
          p_game: string;
          p_moves: number;
          p_cell: number;
        };
        Returns: undefined;
      };
      bk_wall: {
        Args: {
          p_game: string;
          p_moves: number;
          p_wall: number;
        };
        Returns: undefined;
      };
      cancel_call_plan: {
        Args: {
          p_plan: string;
        };
        Returns: undefined;
      };
      cancel_score_reset: {
        Args: {
          p_request: string;
        };
        Returns: undefined;
      };
      check_circle_clock: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      check_request: { Args: never; Returns: undefined };
      /**
       * A row is for one user and one kind of game, so a person can appear several times. For a
       * total over all games add up that person's rows. All-time and monthly numbers stand side by
       * side in the same row.
       */
      circle_leaderboard: {
        Args: {
          p_circle: string;
        };
        Returns: {
          user_id: string;
          kind: string;
          played: number;
          wins: number;
          played_month: number;
          wins_month: number;
        }[];
      };
      circle_trivia_answer: {
        Args: {
          p_game: string;
          p_question: number;
        };
        Returns: number;
      };
      /**
       * Gives the question and its options but not which one is right. That takes a second call,
       * `circle_trivia_answer`, so a client can't show the solution from this answer alone.
       */
      circle_trivia_question: {
        Args: {
          p_game: string;
        };
        Returns: {
          question: string;
          options: string[];
          round: number;
        }[];
      };
      /**
       * The first half of sending pushes: it hands out rows, and `finish_pushes` reports back on
       * them. Keep the numeric `id` and the `token` of each row until then, as the second call
       * wants the one for what was sent and the other for tokens that are dead.
       */
      claim_pushes: {
        Args: {
          p_batch?: string | null;
          p_limit?: number;
          p_tokens?: string[] | null;
        };
        Returns: {
          id: number;
          token: string;
          platform: string;
          app_variant: string;
          draws: number;
          kind: string;
          style: string;
          channel: string;
          tag: string;
          title: string;
          body: string;
          data: Json;
          ttl_s: number;
        }[];
      };
      clear_chat: {
        Args: {
          p_room: string;
        };
        Returns: string;
      };
      clear_my_birthday: { Args: never; Returns: undefined };
      constellation_code: {
        Args: {
          p_constellation: string;
        };
        Returns: string;
      };
      /**
       * The precise positions of a room, in columns named otherwise than in `beacons`: `fixed_at`
       * is the time here, and the prefix `exact_` is gone. `motion` is plain text, so narrow it
       * before a switch.
       */
      constellation_exact: {
        Args: {
          p_constellation: string;
        };
        Returns: {
          member_id: string;
          lat: number;
          lng: number;
          accuracy_m: number;
          speed_mps: number;
          heading_deg: number;
          motion: string;
          fixed_at: string;
          expires_at: string;
        }[];
      };
      /**
       * What `PresenceEntry` in presence.ts is made for. The names differ, such as `distance_m`
       * and `distanceMetres`, and `glow` and `activity` are loose texts that have to be narrowed.
       * There is no column for `isSelf`, so that has to come from the member's id.
       */
      constellation_ledger: {
        Args: {
          p_constellation: string;
        };
        Returns: {
          member_id: string;
          display_name: string;
          hex_tone: string;
          photo_path: string;
          glow: string;
          activity: string;
          place_label: string;
          place_kind: string;
          geohash6: string;
          distance_m: number;
          battery_pct: number;
          captured_at: string;
          expires_at: string;
          dark_until: string;
        }[];
      };
      /**
       * The fuller list of a room's people, with who is an admin and who the creator, as
       * `RoomMember` in room.ts needs. `constellation_people` lacks these columns and fits just
       * `RoomPerson`, so the two can't stand in for each other.
       */
      constellation_members: {
        Args: {
          p_constellation: string;
        };
        Returns: {
          member_id: string;
          user_id: string;
          display_name: string;
          hex_tone: string;
          role: string;
          is_self: boolean;
          is_admin: boolean;
          is_creator: boolean;
          has_started: boolean;
        }[];
      };
      constellation_people: {
        Args: {
          p_constellation: string;
        };
        Returns: {
          member_id: string;
          user_id: string;
          display_name: string;
          hex_tone: string;
          role: string;
          is_self: boolean;
        }[];
      };
      couple_days_together: {
        Args: {
          p_couple: string;
        };
        Returns: number;
      };
      couple_round_lines: {
        Args: {
          p_constellation: string;
          p_round: string;
        };
        Returns: Json;
      };
      /**
       * Compares one pick with the right answer and gives both back as numbers. The caller can
       * thus mark the two options without holding the whole solution, which `couple_trivia_key`
       * gives as a list.
       */
      couple_trivia_check: {
        Args: {
          p_deal: string;
          p_q: number;
          p_pick: number;
        };
        Returns: {
          pick: number;
          answer: number;
        }[];
      };
      couple_trivia_deal: {
        Args: {
          p_deal: string;
        };
        Returns: {
          filter: string;
          questions: Json;
        }[];
      };
      couple_trivia_key: {
        Args: {
          p_deal: string;
        };
        Returns: number[];
      };
      couple_trivia_solo: {
        Args: {
          p_room: string;
          p_pack: string;
          p_filter?: string | null;
        };
        Returns: string;
      };
      couple_waiting: {
        Args: {
          p_constellation: string;
        };
        Returns: {
          round: string;
          skipped: boolean;
        }[];
      };
      /**
       * Makes the room and answers with its id and a code to invite by, so no second call is
       * needed for the code. All four sharing choices are demanded. With `p_id` the caller can fix
       * the id beforehand.
       */
      create_constellation: {
        Args: {
          p_name: string;
          p_kind: string;
          p_place: boolean;
          p_glow: boolean;
          p_activity: boolean;
          p_battery: boolean;
          p_id?: string;
        };
        Returns: {
          constellation_id: string;
          code: string;
        }[];
      };
      /**
       * `p_id` isn't optional, in line with the insert of `events`. Keep the id for a retry:
       * making a new one for each attempt would allow the same event twice.
       */
      create_event: {
        Args: {
          p_id: string;
          p_constellation: string;
          p_title: string;
          p_at: string;
          p_place?: string | null;
          p_note?: string | null;
        };
        Returns: string;
      };
      /**
       * A file is named by bucket and path together, as the same path may occur in two buckets.
       * The list can be cut by `p_limit`, so a full batch means that there may be more to fetch.
       */
      dead_files: {
        Args: {
          p_limit?: number;
        };
        Returns: {
          bucket: string;
          path: string;
        }[];
      };
      deal_couple_trivia: {
        Args: {
          p_room: string;
          p_filter: string;
        };
        Returns: string;
      };
      delete_message_for_everyone: {
        Args: {
          p_message: string;
        };
        Returns: string;
      };
      /**
       * Names no account: it can just act for whoever is signed in. There is likewise no argument
       * to confirm, so asking the user first is the caller's part.
       */
      delete_my_account: { Args: never; Returns: undefined };
      dg_clear: {
        Args: {
          p_game: string;
          p_round: number;
        };
        Returns: undefined;
      };
      dg_feed: {
        Args: {
          p_game: string;
        };
        Returns: {
          user_id: string;
          body: string;
          verdict: string;
          points: number;
          guessed_at: string;
        }[];
      };
      /**
       * Carries the round, as the other calls about one round do. A guess that was typed in one
       * round and arrives in the next can thus be told apart, provided the client sends the round
       * it was showing and not the newest.
       */
      dg_guess: {
        Args: {
          p_game: string;
          p_round: number;
          p_guess: string;
        };
        Returns: string;
      };
      dg_next: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      dg_pick: {
        Args: {
          p_game: string;
          p_round: number;
          p_level: number;
        };
        Returns: undefined;
      };
      /**
       * The points go out as one flat list of numbers and come back the same way in `dg_strokes`.
       * Writer and reader have to agree on the layout, since the type says nothing about pairs or
       * scale.
       */
      dg_stroke: {
        Args: {
          p_game: string;
          p_round: number;
          p_colour: number;
          p_pts: number[];
        };
        Returns: undefined;
      };
      dg_strokes: {
        Args: {
          p_game: string;
        };
        Returns: {
          round: number;
          seq: number;
          colour: number;
          pts: number[];
          change: number;
        }[];
      };
      dg_undo: {
        Args: {
          p_game: string;
          p_round: number;
        };
        Returns: undefined;
      };
      /**
       * Three ways to know about the word: a list, the word itself and a hint. They are typed as
       * always present but may be null, so show what is there and don't infer a player's part from
       * one of them alone.
       */
      dg_word: {
        Args: {
          p_game: string;
        };
        Returns: {
          round: number;
          words: string[];
          word: string;
          hint: string;
        }[];
      };
      /**
       * Takes a `session_id` such as `my_devices` lists. That list marks the session in use with
       * `is_current`, which a screen should check so that nobody signs out the phone in hand by
       * mistake.
       */
      end_my_session: {
        Args: {
          p_session: string;
        };
        Returns: boolean;
      };
      end_other_sessions: { Args: never; Returns: number };
      end_table_game: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      /**
       * The second half after `claim_pushes`. The two lists are of different types, numbers for
       * pushes and texts for tokens, and both must be sent, an empty list included.
       */
      finish_pushes: {
        Args: {
          p_sent: number[];
          p_dead_tokens: string[];
        };
        Returns: undefined;
      };
      forfeit_game: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      forget_push_token: {
        Args: {
          p_token: string;
        };
        Returns: undefined;
      };
      /**
       * The state of a request to start the scores afresh. With no request open, fields such as
       * `request_id` may be null although they are typed as texts, so test the id before offering
       * to agree or cancel.
       */
      game_reset_state: {
        Args: {
          p_room: string;
        };
        Returns: {
          scores_since: string;
          request_id: string;
          asked_by: string;
          expires_at: string;
          agreed: string[];
          waiting: string[];
          waiting_hidden: number;
          mine_to_agree: boolean;
        }[];
      };
      /**
       * Wins, draws and losses for a user and a kind. The number of games isn't given and is the
       * sum of the three: 5, 2 and 3 make 10. `circle_leaderboard` has `played` instead and no
       * draws.
       */
      game_scoreboard: {
        Args: {
          p_room: string;
        };
        Returns: {
          user_id: string;
          kind: string;
          wins: number;
          draws: number;
          losses: number;
        }[];
      };
      game_seen: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      game_voice_heard: {
        Args: {
          p_scope: string;
          p_game: string;
        };
        Returns: string[];
      };
      /**
       * All three arguments are demanded. When nobody's flares are to come through, send an empty
       * list and not null. `relight` takes no arguments and is the way back.
       */
      go_dark: {
        Args: {
          p_until: string;
          p_auto_relight: boolean;
          p_allow_flares_from: string[];
        };
        Returns: string;
      };
      hc_confirm: {
        Args: {
          p_game: string;
          p_seat: number;
          p_yes: boolean;
        };
        Returns: undefined;
      };
      /**
       * The accuracy may be left out, since a position can come without one. Latitude stands
       * before longitude in name alone: as arguments go by name, the order in the object doesn't
       * matter.
       */
      hc_fix: {
        Args: {
          p_game: string;
          p_lat: number;
          p_lng: number;
          p_accuracy?: number | null;
        };
        Returns: undefined;
      };
      hc_found: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      hc_give_up: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      hc_ping: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      /**
       * The whole state comes as `Json`, so none of its fields are known here. The reader has to
       * check each before use, and a change in the SQL shows up as no error in TypeScript.
       */
      hc_state: {
        Args: {
          p_game: string;
        };
        Returns: Json;
      };
      is_app_owner: { Args: never; Returns: boolean };
      join_circle_game: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      join_game_voice: {
        Args: {
          p_scope: string;
          p_game: string;
        };
        Returns: string[];
      };
      join_requests_to_me: {
        Args: never;
        Returns: {
          id: string;
          constellation_id: string;
          circle_name: string;
          kind: string;
          requester_name: string;
          requester_tone: string;
          created_at: string;
          expires_at: string;
        }[];
      };
      /**
       * Joins by a code and answers the room's id, with `already` for someone who was in it
       * before, as `JoinResult` in room.ts has it. `request_to_join` takes the same arguments but
       * answers an outcome and perhaps a request, so success there need not mean membership.
       */
      join_with_consent: {
        Args: {
          p_code: string;
          p_place: boolean;
          p_glow: boolean;
          p_activity: boolean;
          p_battery: boolean;
        };
        Returns: {
          constellation_id: string;
          already: boolean;
        }[];
      };
      label_this_device: {
        Args: {
          p_model: string;
          p_variant: string;
          p_version: string;
        };
        Returns: undefined;
      };
      leave_circle_game: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      leave_constellation: {
        Args: {
          p_constellation: string;
        };
        Returns: undefined;
      };
      leave_game_voice: {
        Args: {
          p_scope: string;
          p_game: string;
        };
        Returns: undefined;
      };
      left_call: {
        Args: {
          p_key: string;
          p_device: string;
          p_seconds?: number | null;
        };
        Returns: undefined;
      };
      lobby_due: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      lobby_roster: {
        Args: {
          p_game: string;
        };
        Returns: {
          user_id: string;
          state: string;
          muted_by_me: boolean;
        }[];
      };
      /**
       * The parameter is called `batch`, without the usual `p_`. Arguments are matched by name, so
       * `p_batch` would not find the procedure. `password_attempt` has the same trait with
       * `event`.
       */
      log_errors: {
        Args: {
          batch: Json;
        };
        Returns: undefined;
      };
      mark_delivered_everywhere: { Args: never; Returns: undefined };
      /**
       * The message may be left out here but not in `mark_room_read`. Reading has to be claimed up
       * to a certain message, so the caller must have one at hand and can't call it for an empty
       * room.
       */
      mark_room_delivered: {
        Args: {
          p_room: string;
          p_message?: string | null;
        };
        Returns: undefined;
      };
      mark_room_read: {
        Args: {
          p_room: string;
          p_message: string;
        };
        Returns: undefined;
      };
      mark_spark_seen: {
        Args: {
          p_spark: string;
        };
        Returns: undefined;
      };
      may_scan: {
        Args: {
          p_room: string;
        };
        Returns: undefined;
      };
      missed_while_dark: {
        Args: {
          p_room: string;
          p_to: string;
          p_media: string;
        };
        Returns: undefined;
      };
      ml_next: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      ml_spicy_people: {
        Args: {
          p_circle: string;
        };
        Returns: string[];
      };
      /**
       * Votes for one target in one round, as a number and not as a list of voters. To show who
       * leads in a round, filter by `round` first, or votes from several rounds mix.
       */
      ml_tally: {
        Args: {
          p_game: string;
        };
        Returns: {
          round: number;
          target: string;
          votes: number;
          spotlight_by: string;
        }[];
      };
      ml_vote: {
        Args: {
          p_game: string;
          p_round: number;
          p_target: string;
        };
        Returns: undefined;
      };
      /**
       * Takes a spark's id although it speaks of a moment: both words mean rows of `sparks` here.
       * Check that `total` isn't 0 before making a share out of the two numbers.
       */
      moment_seen_count: {
        Args: {
          p_spark: string;
        };
        Returns: {
          seen: number;
          total: number;
        }[];
      };
      mute_circle_game: {
        Args: {
          p_game: string;
          p_on: boolean;
        };
        Returns: undefined;
      };
      /**
       * Someone the user is connected with or has asked. `incoming` gives the direction of a
       * request, so with it a screen can tell whether to offer accepting by `respond_connection`
       * or taking back by `withdraw_connection`, both of which want the `connection_id`.
       */
      my_connections: {
        Args: never;
        Returns: {
          connection_id: string;
          other_user: string;
          display_name: string;
          hex_tone: string;
          status: string;
          incoming: boolean;
          constellation_id: string;
          member_id: string;
        }[];
      };
      /**
       * Gives the server's time along with the end, so the rest can be worked out without the
       * phone's clock. With a `server_now` of 12:00 and an `ends_at` of 12:30 half an hour is
       * left, even on a phone that runs five minutes fast.
       */
      my_dark: {
        Args: never;
        Returns: {
          server_now: string;
          ends_at: string;
          lets_flares_through: boolean;
        }[];
      };
      my_dark_until: { Args: never; Returns: string };
      my_devices: {
        Args: never;
        Returns: {
          session_id: string;
          model: string;
          variant: string;
          app_version: string;
          signed_in_at: string;
          last_active_at: string;
          is_current: boolean;
        }[];
      };
      my_erased_media: {
        Args: never;
        Returns: {
          path: string;
        }[];
      };
      my_invitations: {
        Args: never;
        Returns: {
          id: string;
          constellation_id: string;
          name: string;
          kind: string;
          invited_by_name: string;
          expires_at: string;
        }[];
      };
      my_join_requests: {
        Args: never;
        Returns: {
          id: string;
          kind: string;
          name: string;
          state: string;
          expires_at: string;
        }[];
      };
      /**
       * Answers paths alone, as `my_erased_media` does, while `my_uploads` gives the bucket too.
       * The caller has to know which bucket these paths belong to before it can remove anything.
       */
      my_orphan_uploads: {
        Args: never;
        Returns: {
          path: string;
        }[];
      };
      my_personal_code: { Args: never; Returns: string };
      my_read_receipts: { Args: never; Returns: boolean };
      my_sent_invitations: {
        Args: never;
        Returns: {
          id: string;
          constellation_id: string;
          kind: string;
          invitee_name: string;
          expires_at: string;
          state: string;
        }[];
      };
      /**
       * One row for a room, with the count and enough of the last message for a preview. A room
       * without messages has no last one, so the `last_` columns can be null whatever their type
       * says. `last_expires_at` lets the preview vanish in time.
       */
      my_unread_rooms: {
        Args: never;
        Returns: {
          room_id: string;
          unread: number;
          last_id: string;
          last_at: string;
          last_kind: string;
          last_body: string;
          last_mine: boolean;
          last_expires_at: string;
          read_upto_at: string;
          kind: string;
          badge: string;
        }[];
      };
      my_uploads: {
        Args: never;
        Returns: {
          bucket: string;
          path: string;
        }[];
      };
      open_lobby: {
        Args: {
          p_game: string;
          p_seconds: number;
        };
        Returns: string;
      };
      owner_stats: {
        Args: {
          p_days: number;
        };
        Returns: Json;
      };
      party_choose: {
        Args: {
          p_game: string;
          p_choice: string;
        };
        Returns: number;
      };
      party_done: {
        Args: {
          p_game: string;
          p_done: boolean;
        };
        Returns: undefined;
      };
      /**
       * `tier` and `setting` are two columns, so what is in force can differ from what was chosen.
       * The consent of each partner is given separately, and both have to be looked at.
       */
      party_state: {
        Args: {
          p_room: string;
        };
        Returns: {
          tier: string;
          setting: string;
          set_by: string;
          set_at: string;
          spicy_mine: boolean;
          spicy_partner: boolean;
        }[];
      };
      party_swap: {
        Args: {
          p_game: string;
        };
        Returns: number;
      };
      password_attempt: {
        Args: {
          event: Json;
        };
        Returns: Json;
      };
      /**
       * Shows what a code leads to before anything is joined. `standing` tells how the user
       * relates to it, so read it to choose between joining, waiting and opening. The tone is
       * called `tone` here and `hex_tone` in `peek_personal_code`.
       */
      peek_join_code: {
        Args: {
          p_code: string;
        };
        Returns: {
          kind: string;
          name: string;
          tone: string;
          standing: string;
          request_id: string;
          circle: string;
        }[];
      };
      peek_personal_code: {
        Args: {
          p_code: string;
        };
        Returns: {
          display_name: string;
          hex_tone: string;
          standing: string;
        }[];
      };
      play_circle_move: {
        Args: {
          p_game: string;
          p_move: number;
        };
        Returns: undefined;
      };
      /**
       * Has the same arguments as `play_circle_move`. Both take a game's id as text, so TypeScript
       * can't tell when the id of one sort of game is handed to the procedure for the other.
       */
      play_move: {
        Args: {
          p_game: string;
          p_move: number;
        };
        Returns: undefined;
      };
      /**
       * Posts without a place for the caption. `share_moment` takes the same arguments and
       * `p_caption_x` and `p_caption_y` besides, and demands them, so it isn't a drop-in
       * replacement.
       */
      post_moment: {
        Args: {
          p_id: string;
          p_constellation: string;
          p_kind: string;
          p_caption: string;
          p_media_path: string;
          p_duration_ms: number;
          p_recipients: string[];
        };
        Returns: string;
      };
      post_spark: {
        Args: {
          p_constellation: string;
          p_body: string;
          p_recipients: string[];
          p_id?: string;
        };
        Returns: string;
      };
      publish_secret_key: {
        Args: {
          p_device: string;
          p_key: string;
        };
        Returns: undefined;
      };
      /**
       * Ties a phone's token to the signed-in user, who isn't named in the arguments. `p_draws`
       * and the variant come back in `claim_pushes`, where the sender can use them to choose a
       * form that the phone can show.
       */
      register_push_token: {
        Args: {
          p_token: string;
          p_platform?: string;
          p_app_variant?: string;
          p_draws?: number;
        };
        Returns: undefined;
      };
      /**
       * Sends a payload to one other in a game's voice round. The game is named by scope and id
       * together, as in `join_game_voice` and `leave_game_voice`, and all of them have to get the
       * same pair.
       */
      relay_game_voice: {
        Args: {
          p_scope: string;
          p_game: string;
          p_to: string;
          p_payload: Json;
        };
        Returns: undefined;
      };
      relay_signal: {
        Args: {
          p_topic: string;
          p_event: string;
          p_payload: Json;
        };
        Returns: number;
      };
      relay_ticket: { Args: never; Returns: string };
      relay_to_me: {
        Args: {
          p_key: string;
          p_payload: Json;
        };
        Returns: number;
      };
      relight: { Args: never; Returns: undefined };
      rematch_circle_game: {
        Args: {
          p_game: string;
        };
        Returns: string;
      };
      rematch_couple_game: {
        Args: {
          p_game: string;
        };
        Returns: string;
      };
      remove_connection: {
        Args: {
          p_conn: string;
        };
        Returns: undefined;
      };
      remove_couple_date: {
        Args: {
          p_id: string;
        };
        Returns: undefined;
      };
      remove_member: {
        Args: {
          p_member: string;
        };
        Returns: undefined;
      };
      rename_constellation: {
        Args: {
          p_constellation: string;
          p_name: string;
        };
        Returns: string;
      };
      request_connection_counted: {
        Args: {
          p_code: string;
        };
        Returns: string;
      };
      request_connection_member: {
        Args: {
          p_user: string;
        };
        Returns: string;
      };
      request_score_reset: {
        Args: {
          p_room: string;
        };
        Returns: string;
      };
      request_to_join: {
        Args: {
          p_code: string;
          p_place: boolean;
          p_glow: boolean;
          p_activity: boolean;
          p_battery: boolean;
        };
        Returns: {
          outcome: string;
          request_id: string;
          circle: string;
        }[];
      };
      respond_connection: {
        Args: {
          p_conn: string;
          p_accept: boolean;
        };
        Returns: string;
      };
      /**
       * Looks up how a ring ended, by the room and the id that `RingWire` carries as `ringId`. The
       * answer is untyped, and null is possible, so treat an unknown answer as no news.
       */
      ring_outcome: {
        Args: {
          p_room: string;
          p_ring_id: string;
        };
        Returns: Json;
      };
      roll_circle_dice: {
        Args: {
          p_game: string;
        };
        Returns: number[];
      };
      /**
       * The numbers are made by the procedure and the caller sends none, so a phone can't choose
       * its own result. With `roll_own_dice` the answer is numbers too: keep the options that were
       * sent, as the words don't come back.
       */
      roll_dice: {
        Args: {
          p_constellation: string;
          p_kind: string;
          p_count?: number;
        };
        Returns: number[];
      };
      roll_own_dice: {
        Args: {
          p_constellation: string;
          p_options: string[];
        };
        Returns: number[];
      };
      room_birthdays: {
        Args: {
          p_room: string;
        };
        Returns: {
          user_id: string;
          month: number;
          day: number;
          year: number;
        }[];
      };
      /**
       * The columns of `scheduled_calls` without `created_at`, and with `kind` and `status` as
       * loose texts. A row from here therefore doesn't fit the table's `Row` type until both have
       * been narrowed.
       */
      room_plans: {
        Args: {
          p_room: string;
        };
        Returns: {
          id: string;
          constellation_id: string;
          created_by: string;
          starts_at: string;
          kind: string;
          ring_everyone: boolean;
          weekly: boolean;
          invitees: string[];
          video_id: string;
          last_rung_at: string;
          status: string;
          turn_of: string;
          proposed_by: string;
          card_message_id: string;
        }[];
      };
      /**
       * How far each user has come, as a time and a message id for delivered and again for read.
       * The ids serve to settle messages of the same time. Read marks may be null while delivered
       * ones are set.
       */
      room_receipts: {
        Args: {
          p_room: string;
        };
        Returns: {
          user_id: string;
          delivered_at: string;
          delivered_id: string;
          read_at: string;
          read_id: string;
          withheld: string[];
          joined_at: string;
        }[];
      };
      sc_lines: {
        Args: {
          p_game: string;
        };
        Returns: {
          n: number;
          user_id: string;
          body: string;
        }[];
      };
      sc_next: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      sc_nudge: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      sc_write: {
        Args: {
          p_game: string;
          p_round: number;
          p_line: string;
        };
        Returns: undefined;
      };
      send_flare: {
        Args: {
          p_constellation: string;
          p_to_member: string;
          p_kind: string;
          p_body: string;
          p_id?: string;
        };
        Returns: string;
      };
      server_now: { Args: never; Returns: string };
      set_admin: {
        Args: {
          p_member: string;
          p_admin: boolean;
        };
        Returns: undefined;
      };
      set_chat_muted: {
        Args: {
          p_room: string;
          p_muted: boolean;
        };
        Returns: undefined;
      };
      /**
       * Serves for a new date and for an old one: `p_id` may be left out, and the answer is a
       * text. The year and the label are optional as in `couple_dates`, and `remove_couple_date`
       * wants the date's id.
       */
      set_couple_date: {
        Args: {
          p_room: string;
          p_kind: string;
          p_month: number;
          p_day: number;
          p_year?: number | null;
          p_label?: string | null;
          p_id?: string | null;
        };
        Returns: string;
      };
      /**
       * Accepts null for the seconds, the value that stands for messages that stay in
       * `constellations.disappear_seconds`. Pass null and not 0 to mean that.
       */
      set_disappearing: {
        Args: {
          p_room: string;
          p_seconds?: number | null;
        };
        Returns: undefined;
      };
      set_ml_spicy: {
        Args: {
          p_circle: string;
          p_on: boolean;
        };
        Returns: undefined;
      };
      set_movement_watch: {
        Args: {
          p_member: string;
          p_on: boolean;
        };
        Returns: boolean;
      };
      set_my_birthday: {
        Args: {
          p_month: number;
          p_day: number;
          p_year?: number | null;
        };
        Returns: undefined;
      };
      set_party_tier: {
        Args: {
          p_room: string;
          p_tier: string;
        };
        Returns: undefined;
      };
      set_personal_code_counted: {
        Args: {
          p_code: string;
        };
        Returns: string;
      };
      /**
       * Answers one object and not a list, unlike `moment_seen_count` and other procedures that
       * return rows. Reading `[0]` from it would give undefined. `done_by` can be null, as it is
       * in `couple_plans`.
       */
      set_plan_done: {
        Args: {
          p_plan: string;
          p_done: boolean;
        };
        Returns: {
          done: boolean;
          done_by: string;
        };
      };
      set_reaction: {
        Args: {
          p_message: string;
          p_emoji?: string | null;
        };
        Returns: undefined;
      };
      set_read_receipts: {
        Args: {
          p_on: boolean;
        };
        Returns: boolean;
      };
      set_relationship_status: {
        Args: {
          p_room: string;
          p_status?: string | null;
        };
        Returns: undefined;
      };
      set_spicy: {
        Args: {
          p_room: string;
          p_on: boolean;
        };
        Returns: undefined;
      };
      /**
       * Sends the whole list of the chosen and gets a list back. Take the returned one as the
       * truth, since it can differ from what was sent, and send all the names each time and not
       * just the new one.
       */
      set_watch_chosen: {
        Args: {
          p_circle: string;
          p_users: string[];
        };
        Returns: string[];
      };
      set_watch_control: {
        Args: {
          p_circle: string;
          p_mode: string;
        };
        Returns: undefined;
      };
      share_moment: {
        Args: {
          p_id: string;
          p_constellation: string;
          p_kind: string;
          p_caption: string;
          p_media_path: string;
          p_duration_ms: number;
          p_recipients: string[];
          p_caption_x: number;
          p_caption_y: number;
        };
        Returns: string;
      };
      shuffle_personal_code: { Args: never; Returns: string };
      sign_in_check: {
        Args: {
          p_email: string;
          p_password: string;
          p_ip: string;
        };
        Returns: Json;
      };
      sign_in_setup: { Args: never; Returns: Json };
      spin_bottle: {
        Args: {
          p_game: string;
        };
        Returns: number;
      };
      /**
       * Like the other `start_` procedures it answers a text, and the settings are fixed by the
       * call. `p_four` is a yes or no here, while the stored game counts its `seats` as a number.
       */
      start_blockade: {
        Args: {
          p_room: string;
          p_four: boolean;
          p_walls: number;
          p_timed: boolean;
        };
        Returns: string;
      };
      start_circle_game: {
        Args: {
          p_circle: string;
          p_kind: string;
          p_pack?: string | null;
          p_timed?: boolean;
        };
        Returns: string;
      };
      start_circle_trivia: {
        Args: {
          p_circle: string;
          p_filter?: string | null;
          p_timed?: boolean;
        };
        Returns: string;
      };
      start_couple_table: {
        Args: {
          p_room: string;
          p_kind: string;
        };
        Returns: string;
      };
      start_couple_trivia: {
        Args: {
          p_room: string;
          p_pack: string;
          p_filter: string;
          p_together: boolean;
        };
        Returns: string;
      };
      start_game: {
        Args: {
          p_constellation: string;
          p_kind: string;
        };
        Returns: string;
      };
      start_hotcold: {
        Args: {
          p_room: string;
          p_me_hides: boolean;
          p_radius: number;
        };
        Returns: string;
      };
      start_most_likely: {
        Args: {
          p_circle: string;
          p_deck: string;
        };
        Returns: string;
      };
      start_story_chain: {
        Args: {
          p_circle: string;
          p_genre: number;
          p_line: string;
        };
        Returns: string;
      };
      start_this_or_that: {
        Args: {
          p_room: string;
          p_topic: string;
        };
        Returns: string;
      };
      start_would_you_rather: {
        Args: {
          p_room: string;
        };
        Returns: string;
      };
      /**
       * Font and ground are set by a call of their own, on a moment that has an id by then. Post
       * first and style second, and expect readers to see the row in between with both still null.
       */
      style_moment: {
        Args: {
          p_id: string;
          p_font: string;
          p_ground: string;
        };
        Returns: undefined;
      };
      sweep: { Args: never; Returns: undefined };
      /**
       * Does one part of the work, by a name from `sweep_parts`. Going through that list with one
       * call for each lets a part fail without undoing the rest, while `sweep` does its work in a
       * single call.
       */
      sweep_part: {
        Args: {
          p_part: string;
        };
        Returns: undefined;
      };
      sweep_parts: { Args: never; Returns: string[] };
      tl_guess: {
        Args: {
          p_game: string;
          p_round: number;
          p_pick: number;
        };
        Returns: undefined;
      };
      tl_guesses: {
        Args: {
          p_game: string;
        };
        Returns: {
          subject: string;
          user_id: string;
          pick: number;
        }[];
      };
      /**
       * One row for each line with its number `n` and a `lie` flag, whereas `tl_write` sends three
       * lines at once and marks the lie by a number. `lie` can be null: test it against true and
       * false, and don't take a missing value for the truth.
       */
      tl_lines: {
        Args: {
          p_game: string;
        };
        Returns: {
          user_id: string;
          n: number;
          body: string;
          lie: boolean;
        }[];
      };
      tl_next: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      tl_write: {
        Args: {
          p_game: string;
          p_one: string;
          p_two: string;
          p_three: string;
          p_lie: number;
        };
        Returns: undefined;
      };
      travel_points: {
        Args: {
          p_room: string;
          p_member: string;
        };
        Returns: Json;
      };
      tt_next: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      tt_pick: {
        Args: {
          p_game: string;
          p_round: number;
          p_side: number;
        };
        Returns: undefined;
      };
      tt_picks: {
        Args: {
          p_game: string;
        };
        Returns: {
          round: number;
          user_id: string;
          side: number;
        }[];
      };
      unblock_person: {
        Args: {
          p_user: string;
        };
        Returns: undefined;
      };
      /**
       * Any `Json` passes here. `WakeBody` in push.ts is the narrower type for what the others are
       * to be told, so give the body that type before handing it over, and mistakes show up when
       * compiling.
       */
      wake: {
        Args: {
          p_body: Json;
        };
        Returns: Json;
      };
      /**
       * Both the setting and what follows from it for the caller: `can_control` and `can_manage`
       * are different rights, so somebody may steer the film without being allowed to change the
       * mode. Ask again after `set_watch_control` or `set_watch_chosen`.
       */
      watch_control_state: {
        Args: {
          p_circle: string;
        };
        Returns: {
          mode: string;
          chosen: string[];
          can_control: boolean;
          can_manage: boolean;
          applies: boolean;
        }[];
      };
      withdraw_connection: {
        Args: {
          p_conn: string;
        };
        Returns: undefined;
      };
      withdraw_invitation: {
        Args: {
          p_invitation: string;
        };
        Returns: undefined;
      };
      withdraw_join_request: {
        Args: {
          p_request: string;
        };
        Returns: undefined;
      };
      wr_next: {
        Args: {
          p_game: string;
        };
        Returns: undefined;
      };
      wr_pick: {
        Args: {
          p_game: string;
          p_round: number;
          p_side: number;
        };
        Returns: undefined;
      };
      /**
       * A pick with the extra mark `switched`, which `tt_picks` doesn't have. The round and the
       * user identify a pick, so after `wr_switch` the earlier copy on the phone has to be
       * replaced and not added to.
       */
      wr_picks: {
        Args: {
          p_game: string;
        };
        Returns: {
          round: number;
          user_id: string;
          side: number;
          switched: boolean;
        }[];
      };
      wr_switch: {
        Args: {
          p_game: string;
          p_round: number;
        };
        Returns: undefined;
      };
    };
    /**
     * Empty because the fixed word lists stand as unions at the columns themselves. A type for
     * such a list is therefore taken from a column, for instance `Row<'goals'>['kind']`, and not
     * from here.
     */
    Enums: { [_ in never]: never };
    CompositeTypes: { [_ in never]: never };
  };
};
