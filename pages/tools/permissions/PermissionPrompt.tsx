import clsx from 'clsx';
import { useEffect, useRef, useState } from 'react';
import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { t } from '#pages/base/translate.ts';
import { isMac } from '#pages/core/platform.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { isWriting } from './is-writing.ts';
import { PermissionQuestion } from './PermissionQuestion.tsx';
import styles from './PermissionPrompt.module.css';
import { QuietFrame } from './QuietFrame.tsx';
import type { CmdPermissionModalInfo } from './question.ts';
import { useAnswerKeys } from './use-answer-keys.ts';

/** A click that comes sooner was meant for what was there before. */
const CLICK_PAUSE = 500;

export type PermissionAnswer = 'deny' | 'once' | 'always';

interface PermissionPromptProps {
  /** The prompt is open while there is one. */
  readonly request?: CmdPermissionModalInfo;
  readonly onAnswer: (requestId: number, answer: PermissionAnswer) => void;
}

const BUTTONS = [
  { answer: 'deny', label: 'folder_action_modal_deny', keys: ['ESC'], variant: 'grayOutline' },
  { answer: 'always', label: 'folder_action_modal_always_allow', keys: ['⌘', '↵'], variant: 'grayOutline' },
  { answer: 'once', label: 'folder_action_modal_allow_once', keys: ['↵'], variant: 'black' },
] as const;

/** Asks whether the agent may touch a folder or run a command. Somebody who writes is left to write. */
export function PermissionPrompt({ request, onAnswer }: PermissionPromptProps) {
  // The dialog keeps its words while it fades out.
  const [shown, setShown] = useState(request);
  const [isQuiet, setQuiet] = useState(isWriting);
  if (request && request !== shown) {
    setShown(request);
    if (request.requestId !== shown?.requestId) setQuiet(isWriting());
  }
  const content = useRef<HTMLDivElement>(null);
  const shownSince = useRef(new Map<number, number>());
  const requestId = request?.requestId;
  useEffect(() => {
    if (requestId === undefined) return;
    shownSince.current.set(requestId, performance.now());
    // The button that answered the last question must not take a key that comes too early for this one.
    const isOnButton = content.current?.contains(document.activeElement);
    if (isOnButton) content.current?.closest<HTMLElement>('[role$=dialog]')?.focus();
  }, [requestId]);

  const answer = (given: PermissionAnswer, moment: number) => {
    if (!request || (given === 'always' && request.isOnlyForNow)) return;
    const since = shownSince.current.get(request.requestId) ?? moment;
    if (moment - since >= CLICK_PAUSE) onAnswer(request.requestId, given);
  };
  useAnswerKeys(content, requestId, answer);

  const title = shown?.title || t('folder_bash_modal_initial_title');
  const isQuickInput = location.pathname.startsWith('/mini-chat');
  const question = (
    <div ref={content} className={clsx(styles.content, isQuickInput && styles.small)}>
      <h2 className={styles.title}>{title}</h2>
      <PermissionQuestion text={asQuestion(shown?.content || t('folder_bash_modal_initial_desc'))} question={shown} />
      <div className={styles.buttons}>
        {BUTTONS.filter((button) => button.answer !== 'always' || !shown?.isOnlyForNow).map((button) => (
          <Button
            key={button.answer}
            variant={button.variant}
            onClick={(event) => answer(button.answer, event.timeStamp)}
          >
            {t(button.label)}
            {button.keys.map((key) => (
              <kbd key={key} className={styles.key}>
                {key === '⌘' && !isMac() ? 'Ctrl' : key}
              </kbd>
            ))}
          </Button>
        ))}
      </div>
      <p className={styles.reach}>
        {shown?.isOnlyForNow
          ? t('permission_reach_now')
          : t(
              shown?.onceCmds ? 'permission_reach_exact' : 'permission_reach',
              t('folder_action_modal_allow_once'),
              t('folder_action_modal_always_allow'),
            )}
      </p>
    </div>
  );
  if (isQuiet) {
    return (
      request && (
        <QuietFrame key={requestId} label={title}>
          {question}
        </QuietFrame>
      )
    );
  }
  return (
    <CustomModal
      open={request !== undefined}
      label={title}
      width={isQuickInput ? 536 : 640}
      className={styles.frame}
      maskClassName={isQuickInput ? styles.noMask : undefined}
      onCancel={() => answer('deny', performance.now())}
    >
      {question}
    </CustomModal>
  );
}

function asQuestion(text: string): string {
  if (/[?？]\s*$/.test(text)) return text;
  return isChineseLanguage(getLanguage()) ? `${text}？` : `${text} ?`;
}
