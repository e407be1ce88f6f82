import { Component, type ReactNode } from 'react';
import { ErrorScreen } from './ErrorScreen';

/** Keeps a screen's failure to that screen: the others, and a running call, stay as they are. */
export class ScreenBoundary extends Component<{ children: ReactNode }, { caught: { error: unknown } | null }> {
  static getDerivedStateFromError = (error: unknown) => ({ caught: { error } });
  state = { caught: null as { error: unknown } | null };
  retry = () => this.setState({ caught: null });

  render() {
    const { caught } = this.state;
    return caught ? <ErrorScreen error={caught.error} retry={this.retry} /> : this.props.children;
  }
}
