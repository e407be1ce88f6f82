import { Component, createRef } from 'react';
import type { View } from 'react-native';
import Animated from 'react-native-reanimated';
import type { LeavingViewProps } from './LeavingView.types';

type Place = { x: number; y: number };

/**
 * An animated view that fades when it has been removed, and moves when its neighbours come or go. The animation
 * library's own ways lay the page out anew for each view, also when the whole screen goes: with a hundred rows it stops
 * for a second.
 */
export class LeavingView extends Component<LeavingViewProps> {
  private view = createRef<View>();

  private get element() {
    return this.view.current as unknown as HTMLElement | null;
  }

  getSnapshotBeforeUpdate(): Place | null {
    return this.props.moveMs !== undefined && this.element ? placeOf(this.element) : null;
  }

  componentDidUpdate(_props: unknown, _state: unknown, before: Place | null) {
    const after = before && this.element && placeOf(this.element);
    if (!after || (after.x === before.x && after.y === before.y)) return;
    const way = [{ translate: `${before.x - after.x}px ${before.y - after.y}px` }, { translate: '0px 0px' }];
    // Added to a move that is under way, so that the view doesn't jump.
    this.element?.animate(way, { duration: this.props.moveMs, composite: 'add' });
  }

  componentWillUnmount() {
    if (this.props.fadeMs !== undefined && this.element) fadeOnceRemoved(this.element, this.props.fadeMs);
  }

  render() {
    const { fadeMs: _fade, moveMs: _move, ...view } = this.props;
    return <Animated.View ref={this.view} {...view} />;
  }
}

/** None while the screen around is hidden. */
function placeOf({ offsetParent, offsetLeft, offsetTop }: HTMLElement): Place | null {
  return offsetParent && { x: offsetLeft, y: offsetTop };
}

/** Puts the removed element back over the place where it was, unless what was around it has gone too. */
function fadeOnceRemoved(element: HTMLElement, duration: number) {
  const { parentElement: parent, offsetLeft, offsetTop } = element;
  const { width, height } = getComputedStyle(element);
  const place = { position: 'absolute', left: `${offsetLeft}px`, top: `${offsetTop}px`, width, height, margin: '0' };
  queueMicrotask(() => {
    if (!parent?.isConnected || element.isConnected) return;
    Object.assign(element.style, place);
    element.inert = true;
    parent.append(element);
    element.animate({ opacity: 0 }, duration).onfinish = () => element.remove();
  });
}
