import { useEffect } from 'react';
import { t } from '#pages/base/translate.ts';
import { draftOwner, entryKey, INSTRUCTIONS, readEntry, writeEntry } from '#pages/chat/drafts/draft-entries.ts';
import { START_SCREEN } from '#pages/chat/drafts/drafts.ts';
import { holdLock } from '#pages/core/hold-lock.ts';
import { isQuickInput } from '#pages/core/page-paths.ts';
import { takeLostSecretsNote } from '#pages/core/sign-in/expired-session.ts';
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
    return appStore.subscribe(keep);
  }, [owner, isLogin]);

  useEffect(() => {
    // Nobody sees the quick input when the application starts.
    if (isLogin && !isQuickInput() && takeLostSecretsNote(owner)) toast.warning(t('variables_gone'), SECONDS_TO_READ);
  }, [owner, isLogin]);

  const { instructions, backendConfig } = useAppSelector(({ projectDraft }) => projectDraft);
  const { sensitive_param: variables = {}, supabase_config: project } = backendConfig ?? {};
  const hasAccess = Object.keys(variables).length > 0 || Boolean(project?.project_id);
  useUnsaved(hasAccess);

  // No other tab takes over what is written for the task: it would begin there without them.
  const hasSettings = hasAccess || Boolean(instructions);
  useEffect(() => (hasSettings ? holdLock(entryKey(START_SCREEN)) : undefined), [owner, hasSettings]);
}
