import { useEffect } from 'react';
import { useNavigate } from 'react-router';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { t } from '#pages/base/translate.ts';
import { expertDraft } from '#pages/chat/drafts/drafts.ts';
import { usePromptBox } from '#pages/conversation/composer/use-prompt-box.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { ExpertDetailView } from '../detail/ExpertDetailView.tsx';
import { ExpertBuilderInput } from './ExpertBuilderInput.tsx';

/** Where a task with one expert begins. */
export function ExpertChatEntry({ expertId }: { readonly expertId: number }) {
  const navigate = useNavigate();
  const box = usePromptBox({ draft: expertDraft(expertId) });
  const name = useAppSelector(({ expert }) => expert.chatExpertInfo?.name);
  useEffect(() => bindComingChat(expertId), [expertId]);

  return (
    <ExpertDetailView
      expertId={expertId}
      onNavigateHome={() => void navigate('/', { replace: true })}
      inputComponent={
        <ExpertBuilderInput
          draft={box.draft}
          value={box.text}
          onChange={box.setText}
          onSend={() => void box.send()}
          placeholder={t('expert_chat_input_placeholder', name ?? t('expert'))}
          fakeUpload
        />
      }
    />
  );
}

/** The next chat goes to this expert, from the first moment on. Leaving without a message takes it back. */
function bindComingChat(expertId: number): () => void {
  const { dispatch } = appStore;
  // After a refused message it is bound already, with the database that was chosen for it.
  if (appStore.getState().expert.chatExpertIds[0] !== expertId) {
    dispatch(expertActions.setChatExpertState({ expertIds: [expertId], usageMode: ExpertUsageMode.Using }));
  }
  return () => {
    if (!appStore.getState().history.currentChatId) dispatch(expertActions.clearChatExpertState());
  };
}
