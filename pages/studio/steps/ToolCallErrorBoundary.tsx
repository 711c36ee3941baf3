import { Component, type ReactNode } from 'react';
import { RequestResponseView } from './RequestResponseView.tsx';
import type { ToolCallViewProps } from './tool-call-view.ts';

type Props = Pick<ToolCallViewProps, 'data' | 'language'> & { readonly children: ReactNode };
interface State {
  /** The record that could not be drawn. Its next version is tried again. */
  readonly failed?: ToolCallViewProps['data'];
}

/** Odd data costs one view, never the panel: request and response stand in its place. */
export class ToolCallErrorBoundary extends Component<Props, State> {
  override state: State = {};

  static getDerivedStateFromError(): Partial<State> {
    return {};
  }

  override componentDidCatch(error: unknown) {
    const { data } = this.props;
    console.error(`The view of "${data.toolName}" could not be drawn:`, error);
    this.setState({ failed: data });
  }

  override render() {
    const { data, language, children } = this.props;
    return this.state.failed === data ? (
      <RequestResponseView data={data} language={language} isDefaultTab={false} />
    ) : (
      children
    );
  }
}
