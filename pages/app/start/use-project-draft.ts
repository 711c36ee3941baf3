import { useEffect } from 'react';
import { t } from '#pages/base/translate.ts';
import { draftOwner, INSTRUCTIONS, readEntry, writeEntry } from '#pages/chat/drafts/draft-entries.ts';
import { giveLeftInstructions } from '#pages/chat/drafts/left-instructions.ts';
import { isQuickInput } from '#pages/core/page-paths.ts';
import { hasLostSecrets } from '#pages/core/sign-in/expired-session.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { useUnsaved } from '#pages/ui/dialogs/use-unsaved.ts';

const SECONDS_TO_READ = 8;

const instructionsNow = () => appStore.getState().projectDraft.instructions ?? '';

/** What was saved for the task to come outlives a reload. Secrets are not written down: the user is asked before they go. */
export function useProjectDraft(): void {
  const owner = useAppSelector(draftOwner);
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  useEffect(() => {
    if (!isLogin) return undefined;
    const instructions = readEntry(INSTRUCTIONS)?.text;
    if (instructions && !instructionsNow()) {
      appStore.dispatch(projectDraftActions.updateProjectDraft({ instructions }));
    }
    let kept = instructions ?? '';
    const keep = () => {
      // A session that ends empties the store, and goes on with what was there.
      if (kept === instructionsNow() || !appStore.getState().user.isLogin) return;
      kept = instructionsNow();
      writeEntry(INSTRUCTIONS, kept, []);
    };
    keep();
    const stopKeeping = appStore.subscribe(keep);
    addEventListener('storage', giveLeftInstructions);
    return () => {
      stopKeeping();
      removeEventListener('storage', giveLeftInstructions);
    };
  }, [owner, isLogin]);

  useEffect(() => {
    // Nobody sees the quick input when the application starts.
    if (isLogin && !isQuickInput() && hasLostSecrets(owner)) toast.warning(t('variables_gone'), SECONDS_TO_READ);
  }, [owner, isLogin]);

  const { sensitive_param: variables = {}, supabase_config: project } =
    useAppSelector(({ projectDraft }) => projectDraft.backendConfig) ?? {};
  useUnsaved(Object.keys(variables).length > 0 || Boolean(project?.project_id));
}
