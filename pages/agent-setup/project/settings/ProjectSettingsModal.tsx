import { useRef, useState } from 'react';
import { ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { KeyIcon } from '#pages/icons/app-icons.tsx';
import { EditIcon } from '#pages/icons/action-icons.tsx';
import { SupabaseLogoIcon } from '#pages/icons/service-logos.tsx';
import { TwoColumnSettingsModal } from '#pages/ui/dialogs/TwoColumnSettingsModal.tsx';
import { useUnsaved } from '#pages/ui/dialogs/use-unsaved.ts';
import { DatabaseTab } from './DatabaseTab.tsx';
import { ChatInstructions } from './ChatInstructions.tsx';
import { DraftInstructions } from './DraftInstructions.tsx';
import { VariablesTab } from './VariablesTab.tsx';

/** What guides the agent of a chat, and what it may use. */
export default function ProjectSettingsModal({ isOpen, close }: DialogProps<'projectSettings'>) {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const hasInstructions = useAppSelector(({ history }) => history.chatType === ChatType.AgentLab);
  // Kept here, what is typed outlives another tab and a closed dialog.
  const [typed, setTyped] = useState<string>();
  useUnsaved(typed !== undefined);
  // What is being saved for the coming chat must be there before that chat can begin. Escape can come before it is drawn.
  const [isSaving, setIsSaving] = useState(false);
  const isBusy = useRef(false);
  const noteSaving = (isSavingNow: boolean) => {
    isBusy.current = isSavingNow;
    setIsSaving(isSavingNow);
  };
  const leave = () => (isBusy.current ? toast.info(t('waiting_for_processing')) : close());

  const instructions = {
    key: 'instructions',
    label: t('tab_instructions'),
    icon: <EditIcon />,
    content: chatId ? (
      <ChatInstructions chatId={chatId} />
    ) : (
      <DraftInstructions typed={typed} onType={setTyped} isSaving={isSaving} onSaving={noteSaving} onSaved={close} />
    ),
  };
  return (
    <TwoColumnSettingsModal
      open={isOpen}
      title={t('headline_project_settings')}
      width={900}
      height={600}
      sidebarWidth={220}
      closeOnEscape
      onCancel={leave}
      menuItems={[
        ...(hasInstructions ? [instructions] : []),
        {
          key: 'supabase_config',
          label: t('tab_supabase'),
          icon: <SupabaseLogoIcon width={20} height={20} />,
          content: <DatabaseTab onSaving={noteSaving} />,
        },
        {
          key: 'sensitive_param',
          label: t('tab_environment_variables'),
          icon: <KeyIcon />,
          content: <VariablesTab />,
        },
      ]}
    />
  );
}
