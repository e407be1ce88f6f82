import { type ComponentType } from 'react';
import { lazyPart } from '@/ui/parts/lazyPart';
import type { GameKind } from '@/backend/models/game';
import type { ControllerProps, TablePanelProps } from './gameProps';

// Each kind loads when it is played, from a file of its own.

/** Kinds that draw the whole screen once the game is no longer open. */
export const CONTROLLERS: { [Kind in keyof ControllerProps]: ComponentType<ControllerProps[Kind]> } = {
  mostlikely: lazyPart(async () => ({
    default: (await import('@/games/party/most-likely/MostLikelyGame')).MostLikelyGame,
  })),
  blockade: lazyPart(async () => ({ default: (await import('@/games/board/blockade/BlockadeGame')).BlockadeGame })),
  hotcold: lazyPart(async () => ({ default: (await import('@/games/party/hot-and-cold/HotColdGame')).HotColdGame })),
  draw: lazyPart(async () => ({ default: (await import('@/games/party/draw/DrawGuessGame')).DrawGuessGame })),
  story: lazyPart(async () => ({ default: (await import('@/games/party/story/StoryChainGame')).StoryChainGame })),
  truths: lazyPart(async () => ({ default: (await import('@/games/party/truths/TwoTruthsGame')).TwoTruthsGame })),
  rather: lazyPart(async () => ({
    default: (await import('@/games/party/rather/WouldYouRatherGame')).WouldYouRatherGame,
  })),
  thisorthat: lazyPart(async () => ({
    default: (await import('@/games/party/this-or-that/ThisOrThatGame')).ThisOrThatGame,
  })),
};

/** Kinds that draw their table inside the live screen's frame, and decide themselves what to draw when. */
export const TABLE_PANELS: { [Kind in GameKind]?: ComponentType<TablePanelProps> } = {
  ayo: lazyPart(async () => ({ default: (await import('@/games/board/ayo/AyoPanel')).AyoPanel })),
  truthdare: lazyPart(async () => ({
    default: (await import('@/games/board/party-table/TruthOrDarePanel')).TruthOrDarePanel,
  })),
  bottle: lazyPart(async () => ({ default: (await import('@/games/board/party-table/BottlePanel')).BottlePanel })),
};

const TruthOrDareActions = lazyPart(async () => ({
  default: (await import('@/games/board/party-table/TruthOrDareActions')).TruthOrDareActions,
}));

/** What a table has at the screen's foot. */
export const TABLE_FEET: { [Kind in GameKind]?: ComponentType<TablePanelProps> } = {
  truthdare: TruthOrDareActions,
  bottle: TruthOrDareActions,
};

/** Kinds that ask something before they are opened. */
export const SETUPS = {
  trivia: lazyPart(async () => ({ default: (await import('@/games/party/trivia/TriviaSetup')).TriviaSetup })),
  mostlikely: lazyPart(async () => ({ default: (await import('@/games/party/most-likely/MlSetup')).MlSetup })),
  thisorthat: lazyPart(async () => ({ default: (await import('@/games/party/this-or-that/TtSetup')).TtSetup })),
  story: lazyPart(async () => ({ default: (await import('@/games/party/story/ScSetup')).ScSetup })),
  blockade: lazyPart(async () => ({ default: (await import('@/games/board/blockade/BkSetup')).BkSetup })),
  hotcold: lazyPart(async () => ({ default: (await import('@/games/party/hot-and-cold/HcSetup')).HcSetup })),
};
