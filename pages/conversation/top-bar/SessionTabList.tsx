import { useState, type KeyboardEvent } from 'react';
import type { FamilySession } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { scrollSideways } from '#pages/ui/scrolling/scroll-sideways.ts';
import { useShownSessions } from './shown-sessions.ts';
import { RunTab } from './RunTab.tsx';
import { SessionTab } from './SessionTab.tsx';
import styles from './SessionTabList.module.css';

interface SessionTabListProps {
  readonly onSwitch: (session: FamilySession) => void;
  readonly switchingTo: number | undefined;
}

/** The sessions of the task that have a tab. The row is one Tab stop: the arrow keys lead from tab to tab. */
export function SessionTabList({ onSwitch, switchingTo }: SessionTabListProps) {
  const { taskId, openId, sessions, isScheduled } = useShownSessions();
  const taskTitle = useAppSelector(({ history }) => history.chatHistoryMap[taskId ?? 0]?.chat_title);
  const [reachedId, setReachedId] = useState<number>();
  const shownId = switchingTo ?? openId;
  // The service may not have heard yet which of the runs is open.
  const tabs = sessions.filter(({ chat_id: id, shown }) => (isScheduled ? id === shownId : shown || id === openId));
  const tabStop = tabs.some(({ chat_id: id }) => id === reachedId) ? reachedId : shownId;

  return (
    <ul className={styles.tabs} onWheel={scrollSideways} aria-label={t('task_sessions')}>
      {tabs.map((session) => {
        const id = session.chat_id;
        const isActive = id === shownId;
        const opener = {
          'aria-current': isActive ? ('page' as const) : undefined,
          tabIndex: id === tabStop ? 0 : -1,
          onFocus: () => setReachedId(id),
          onKeyDown: focusBeside,
          onClick: () => onSwitch(session),
        };
        return (
          <li
            key={id}
            ref={isActive ? showTab : undefined}
            className={styles.tab}
            data-active={isActive && tabs.length > 1}
          >
            {isScheduled && id !== taskId ? (
              <RunTab session={session} opener={opener} taskTitle={taskTitle} />
            ) : (
              <SessionTab session={session} opener={opener} taskId={taskId} />
            )}
          </li>
        );
      })}
    </ul>
  );
}

/** The open tab may lie beyond the end of the row. */
function showTab(tab: HTMLLIElement | null) {
  tab?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}

function focusBeside(event: KeyboardEvent<HTMLElement>): void {
  const tab = event.currentTarget.closest('li');
  const beside = { ArrowLeft: tab?.previousElementSibling, ArrowRight: tab?.nextElementSibling }[event.key];
  if (!beside) return;
  event.preventDefault();
  beside.querySelector('button')?.focus();
}
