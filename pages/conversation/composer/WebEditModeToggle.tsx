import { ChatStatus, ChatType, type ChatWebsite } from '#contract/records/chat.ts';
import { WebsiteEnv } from '#contract/records/website-codes.ts';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { SelectElementIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { useCurrentWebsite } from '#pages/websites/use-current-website.ts';
import { usePptExport } from '#pages/slides/export/use-ppt-export.ts';
import { useSlideEditorEntry } from '#pages/slides/export/use-slide-editor-entry.ts';
import styles from './WebEditModeToggle.module.css';

/** Shows the task's website beside the chat, to pick there what should change. Slides have an editor of their own. */
export function WebEditModeToggle() {
  return useAppSelector(mayEditWebsites) && <Toggle />;
}

function Toggle() {
  const dispatch = useAppDispatch();
  const isOn = useAppSelector(({ editMode }) => editMode.webEditModeOpen);
  const currentChatId = useAppSelector(({ history }) => history.currentChatId);
  const chat = useAppSelector(({ history }) => history.chatHistoryMap[currentChatId ?? 0]);
  const display = useAppSelector(({ history }) => history.finalDisplay);
  const { currentWebsite } = useCurrentWebsite(currentChatId, display);
  const { pptSlidesPath } = usePptExport({ isDeployUrl: currentWebsite !== null, currentWebsite, currentChatId });
  const { handleWebEditMode } = useSlideEditorEntry({ pptSlidesPath, currentChatId, currentWebsite });
  const isDeck = pptSlidesPath.length > 0;
  const hasSite = isDeck || hasDraft(chat?.chat_websites);
  const isRunning = chat?.chat_status === ChatStatus.Generating;

  const openWebsite = () => {
    dispatch(editModeActions.setWebEditModeOpen(true));
    dispatch(studioActions.setStudioSelectedKey(StudioTab.default));
    dispatch(studioActions.setLayout({ studioContainerWidth: 100 }));
    dispatch(studioActions.setStudioOpen(true));
  };
  const toggle = () => {
    if (isOn) dispatch(editModeActions.setWebEditModeOpen(false));
    else if (isDeck) handleWebEditMode();
    else openWebsite();
  };
  // The mode can always be left.
  const isDisabled = !isOn && (!hasSite || isRunning);
  return (
    <IconButton
      label={t('web_edit_mode')}
      tip={t(hasSite ? 'web_edit_mode_tip' : 'web_edit_mode_not_allowed_tip')}
      disabled={isDisabled}
      isPressed={isOn}
      className={isOn ? styles.on : undefined}
      onClick={toggle}
    >
      <SelectElementIcon />
    </IconButton>
  );
}

function mayEditWebsites({ global, history }: AppState): boolean {
  const isEnabled = global.agentConfig?.enable_second_edit ?? false;
  return isEnabled && Boolean(history.currentChatId) && history.chatType === ChatType.Agent;
}

/** Changes are tried in the draft of a website before they are published. */
function hasDraft(websites: Readonly<Record<string, ChatWebsite>> = {}): boolean {
  const modes = Object.values(websites).map(({ mode = WebsiteEnv.Prod }) => mode);
  return modes.includes(WebsiteEnv.Prod) && modes.includes(WebsiteEnv.Preview);
}
