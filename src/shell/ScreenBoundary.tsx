import { Component, type ReactNode } from 'react';
import { updates } from '@/platform/background/updates';
import { ErrorScreen } from './ErrorScreen';
import { UnloadedScreen } from '@/ui/unloadedScreen';

/** Keeps a screen's failure to that screen: the others, and a running call, stay as they are. */
export class ScreenBoundary extends Component<{ children: ReactNode }, { caught: { error: unknown } | null }> {
  static getDerivedStateFromError = (error: unknown) => ({ caught: { error } });
  state = { caught: null as { error: unknown } | null };
  retry = () => (this.state.caught?.error instanceof UnloadedScreen ? reload() : this.setState({ caught: null }));

  render() {
    const { caught } = this.state;
    return caught ? <ErrorScreen error={caught.error} retry={this.retry} /> : this.props.children;
  }
}

/**
 * React keeps a screen that didn't load for as long as the page lives. Without a network the page stays all the same:
 * there would be none to come back to.
 */
const reload = () => void updates.check().then(updates.restart, () => {});
