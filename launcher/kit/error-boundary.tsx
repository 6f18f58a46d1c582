import type { ReactNode } from 'react';
import { Component } from 'react';

export interface ErrorViewProps {
  error: unknown;
  /** Draws the content again; what had failed to load is asked for once more. */
  reset: () => void;
}

interface BoundaryProps {
  fallback: (props: ErrorViewProps) => ReactNode;
  onReset: () => void;
  resetKeys: readonly unknown[];
  children: ReactNode;
}

interface BoundaryState {
  /** A record of its own, because anything can be thrown. */
  caught: { error: unknown } | null;
}

/** React offers this to classes only. */
export class ErrorBoundary extends Component<BoundaryProps, BoundaryState> {
  override state: BoundaryState = { caught: null };

  static getDerivedStateFromError = (error: unknown) => ({ caught: { error } });

  reset = (): void => {
    this.props.onReset();
    this.setState({ caught: null });
  };

  override componentDidUpdate({ resetKeys }: BoundaryProps): void {
    const changed = resetKeys.some((key, index) => !Object.is(key, this.props.resetKeys[index]));
    if (this.state.caught && changed) this.reset();
  }

  override render(): ReactNode {
    const { caught } = this.state;
    return caught ? this.props.fallback({ error: caught.error, reset: this.reset }) : this.props.children;
  }
}
