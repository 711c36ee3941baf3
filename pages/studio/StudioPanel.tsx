import { useId, type ComponentType } from 'react';
import { t } from '#pages/base/translate.ts';
import { hasCloudBrowser } from '#pages/chat/events/browser-takeover.ts';
import { usePlaceOfFiles } from '#pages/chat/working-folder/use-place-of-files.ts';
import { ChatIdProvider } from '#pages/content/ChatIdProvider.tsx';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { ModalCloseIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import styles from './StudioPanel.module.css';
import type { PanelTabProps } from './tabs/panel-tab.ts';
import { STUDIO_TABS } from './tabs/studio-tabs.ts';
import { StudioTabStrip } from './tabs/StudioTabStrip.tsx';
import { TabContent } from './tabs/TabContent.tsx';

interface StudioPanelProps {
  /** What the tabs show. One that isn't there yet has no place in the panel. */
  readonly panels: Partial<Record<StudioTab, ComponentType<PanelTabProps>>>;
  readonly isVisible: boolean;
  readonly onClose: () => void;
}

/** The window on the agent's hands: its present step, and whatever else the user has opened. */
export function StudioPanel({ panels, isVisible, onClose }: StudioPanelProps) {
  const id = useId();
  const studioTabs = useAppSelector(({ studio }) => studio.studioTabs);
  const wanted = useAppSelector(({ studio }) => studio.studioSelectedKey);
  const hasPicked = useAppSelector(({ history }) => history.selectedChatMessage !== null);
  const tabs = STUDIO_TABS.filter(
    ({ tab }) => panels[tab] && studioTabs.includes(tab) && (hasPicked || tab !== StudioTab.selected),
  );
  const selected = tabs.find(({ tab }) => tab === wanted)?.tab ?? StudioTab.default;
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const language = useAppSelector(({ history }) => history.language);
  const place = usePlaceOfFiles(chatId);
  const browser = { hasCloudBrowser: useAppSelector(hasCloudBrowser) };

  return (
    <div className={styles.studio}>
      <header className={styles.header}>
        <h2 className={styles.name}>{t('kvd_window_name')}</h2>
        <IconButton tip={t('close_workspace_panel')} placement="left" onClick={onClose}>
          <ModalCloseIcon />
        </IconButton>
      </header>
      <StudioTabStrip id={id} tabs={tabs} selected={selected} />
      <ChatIdProvider chatId={chatId} language={language} {...place} {...browser} hasPanel>
        {tabs.map(({ tab }) => {
          const Content = panels[tab];
          const isSelected = tab === selected;
          const content = { id, tab, isSelected, isVisible: isVisible && isSelected };
          return Content && <TabContent key={tab} {...content} Content={Content} />;
        })}
      </ChatIdProvider>
    </div>
  );
}
