import { Component, useState, type ComponentType, type ReactNode } from 'react';
import type { StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import type { PanelTabProps } from './panel-tab.ts';
import styles from './TabContent.module.css';

interface TabContentProps extends PanelTabProps {
  readonly id: string;
  readonly tab: StudioTab;
  readonly isSelected: boolean;
  readonly Content: ComponentType<PanelTabProps>;
}

/** The content of a tab is made when somebody looks at it first, and stays. */
export function TabContent({ id, tab, isSelected, isVisible, Content }: TabContentProps) {
  const [isMade, setIsMade] = useState(isVisible);
  if (isVisible && !isMade) setIsMade(true);
  return (
    <div
      role="tabpanel"
      id={`${id}${tab}-content`}
      aria-labelledby={`${id}${tab}`}
      hidden={!isSelected}
      className={styles.content}
    >
      {isMade && (
        <TabErrorBoundary>
          <Content isVisible={isVisible} />
        </TabErrorBoundary>
      )}
    </div>
  );
}

/** A content that fails costs its own tab, and can be tried again. */
class TabErrorBoundary extends Component<{ readonly children: ReactNode }, { readonly hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown) {
    console.error('A tab of the workspace panel could not be drawn:', error);
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return <LoadFailure onRetry={() => this.setState({ hasFailed: false })} />;
  }
}
