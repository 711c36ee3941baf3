import { Component, type ReactNode } from 'react';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { ErrorPage } from './ErrorPage.tsx';

interface Props {
  readonly children: ReactNode;
}
interface State {
  readonly hasFailed: boolean;
}

/** Shows the error page in place of a page that could not be drawn, and reports why. */
export class PageErrorBoundary extends Component<Props, State> {
  override state: State = { hasFailed: false };

  static getDerivedStateFromError(): State {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown) {
    const { name, message } = error instanceof Error ? error : { name: typeof error, message: String(error) };
    const reason = JSON.stringify({ name, message });
    void trackEvent({ id: 'page_error', pageErrorType: 'global_error', reason, url: location.href });
  }

  override render() {
    return this.state.hasFailed ? <ErrorPage /> : this.props.children;
  }
}
