import { useState } from 'react';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { fetchUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { useReturnToPage } from '#pages/ui/loading/use-return-to-page.ts';
import { connectSupabase } from './connect-supabase.ts';
import { createOrganization, createProject } from './create-in-supabase.ts';
import { autoSync } from './sync-supabase.ts';

/**
 * For a screen that shows the user's databases: brings them up to date when it opens and when the user comes back to it,
 * and says what can be done with them.
 */
export function useSupabaseIntegration() {
  const dispatch = useAppDispatch();
  const account = useLoaded(
    async (quietly) => {
      await dispatch(fetchUserExtraInfo(quietly)).unwrap();
      void autoSync();
    },
    [dispatch],
  );
  useReturnToPage(account.reload);

  const [running, setRunning] = useState(0);
  const whileRunning =
    <Given extends unknown[], Result>(work: (...given: Given) => Promise<Result>) =>
    async (...given: Given): Promise<Result> => {
      setRunning((count) => count + 1);
      try {
        return await work(...given);
      } finally {
        setRunning((count) => count - 1);
      }
    };

  return {
    account,
    /** Something that the user has begun is under way. */
    loading: running > 0,
    connectSupabase: whileRunning(connectSupabase),
    createProject: whileRunning(createProject),
    createOrganization: whileRunning(createOrganization),
  };
}
export type SupabaseIntegration = ReturnType<typeof useSupabaseIntegration>;
