import { Component, type ReactNode } from 'react';
import { updates } from '@/platform/updates';
import { ErrorScreen } from './ErrorScreen';

/** Keeps a screen's failure to that screen: the others, and a running call, stay as they are. */
export class ScreenBoundary extends Component<{ children: ReactNode }, { caught: { error: unknown } | null }> {
  static getDerivedStateFromError = (error: unknown) => ({ caught: { error } });
  state = { caught: null as { error: unknown } | null };
  retry = () => (isUnloaded(this.state.caught?.error) ? reload() : this.setState({ caught: null }));

  render() {
    const { caught } = this.state;
    return caught ? <ErrorScreen error={caught.error} retry={this.retry} /> : this.props.children;
  }
}

/**
 * In a browser a screen's scripts load when it opens. They don't without a network, or once a newer build has replaced
 * them, and React keeps that failure for as long as the page lives.
 */
const isUnloaded = (error: unknown) => error instanceof Error && error.name === 'AsyncRequireError';

/** Without a network the page stays: there would be none to come back to. */
const reload = () => void updates.check().then(updates.restart, () => {});
