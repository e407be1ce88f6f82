import { type ComponentType, lazy } from 'react';
import type { GameKind } from '@/backend/models/game';
import type { ControllerProps, TablePanelProps } from './gameProps';

// Each kind loads when it is played, from a file of its own.

/** Kinds that draw the whole screen once the game is no longer open. */
export const CONTROLLERS: { [Kind in keyof ControllerProps]: ComponentType<ControllerProps[Kind]> } = {
  mostlikely: lazy(async () => ({
    default: (await import('@/games/party/most-likely/MostLikelyGame')).MostLikelyGame,
  })),
  blockade: lazy(async () => ({ default: (await import('@/games/board/blockade/BlockadeGame')).BlockadeGame })),
  hotcold: lazy(async () => ({ default: (await import('@/games/party/hot-and-cold/HotColdGame')).HotColdGame })),
  draw: lazy(async () => ({ default: (await import('@/games/party/draw/DrawGuessGame')).DrawGuessGame })),
  story: lazy(async () => ({ default: (await import('@/games/party/story/StoryChainGame')).StoryChainGame })),
  truths: lazy(async () => ({ default: (await import('@/games/party/truths/TwoTruthsGame')).TwoTruthsGame })),
  rather: lazy(async () => ({ default: (await import('@/games/party/rather/WouldYouRatherGame')).WouldYouRatherGame })),
  thisorthat: lazy(async () => ({
    default: (await import('@/games/party/this-or-that/ThisOrThatGame')).ThisOrThatGame,
  })),
};

/** Kinds that draw their table inside the live screen's frame, and decide themselves what to draw when. */
export const TABLE_PANELS: { [Kind in GameKind]?: ComponentType<TablePanelProps> } = {
  ayo: lazy(async () => ({ default: (await import('@/games/board/ayo/AyoPanel')).AyoPanel })),
  truthdare: lazy(async () => ({
    default: (await import('@/games/board/party-table/TruthOrDarePanel')).TruthOrDarePanel,
  })),
  bottle: lazy(async () => ({ default: (await import('@/games/board/party-table/BottlePanel')).BottlePanel })),
};

const TruthOrDareActions = lazy(async () => ({
  default: (await import('@/games/board/party-table/TruthOrDareActions')).TruthOrDareActions,
}));

/** What a table has at the screen's foot. */
export const TABLE_FEET: { [Kind in GameKind]?: ComponentType<TablePanelProps> } = {
  truthdare: TruthOrDareActions,
  bottle: TruthOrDareActions,
};

/** Kinds that ask something before they are opened. */
export const SETUPS = {
  trivia: lazy(async () => ({ default: (await import('@/games/party/trivia/TriviaSetup')).TriviaSetup })),
  mostlikely: lazy(async () => ({ default: (await import('@/games/party/most-likely/MlSetup')).MlSetup })),
  thisorthat: lazy(async () => ({ default: (await import('@/games/party/this-or-that/TtSetup')).TtSetup })),
  story: lazy(async () => ({ default: (await import('@/games/party/story/ScSetup')).ScSetup })),
  blockade: lazy(async () => ({ default: (await import('@/games/board/blockade/BkSetup')).BkSetup })),
  hotcold: lazy(async () => ({ default: (await import('@/games/party/hot-and-cold/HcSetup')).HcSetup })),
};
