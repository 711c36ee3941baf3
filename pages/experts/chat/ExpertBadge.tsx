import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { Avatar } from '#pages/ui/Avatar.tsx';
import { expertLoader } from '../detail/expert-answer.ts';
import styles from './ExpertBadge.module.css';

/** The expert that the open chat works with, or the one that a chat begins with. */
export function ExpertBadge() {
  const id = useAppSelector(({ expert }) => expert.chatExpertIds[0]);
  const info = useAppSelector(({ expert }) => expert.chatExpertInfo);
  const hasChat = useAppSelector(({ history }) => Boolean(history.currentChatId));
  // Before there is a chat, the page itself loads its expert.
  const isAsked = Boolean(id) && hasChat && !info;
  const asked = useLoaded(
    async (quietly) => {
      if (!id || !isAsked) return;
      const { expert } = await expertLoader(id, false)(quietly);
      const isStillHere = appStore.getState().expert.chatExpertIds[0] === id;
      if (expert && isStillHere) appStore.dispatch(expertActions.setChatExpertInfo(expert));
    },
    [id, isAsked],
  );

  if (!id) return null;
  if (!info) return asked.state === 'loading' && <span aria-hidden className={styles.placeholder} />;
  return (
    <span className={styles.badge}>
      <Avatar name={info.name} iconUrl={info.icon_url} size={24} />
      <span className={styles.name}>{info.name}</span>
    </span>
  );
}
