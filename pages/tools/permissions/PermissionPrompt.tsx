import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { isChineseLanguage, getLanguage } from '#pages/base/language.ts';
import { t } from '#pages/base/translate.ts';
import { isMac } from '#pages/core/platform.ts';
import { Button } from '#pages/ui/Button.tsx';
import { CustomModal } from '#pages/ui/CustomModal.tsx';
import { PermissionQuestion } from './PermissionQuestion.tsx';
import styles from './PermissionPrompt.module.css';
import type { CmdPermissionModalInfo } from './question.ts';

/** Whoever types or clicks at this moment means what was there before. */
const GRACE_TIME = 500;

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

function answerOfKey({ key, metaKey, ctrlKey, target }: KeyboardEvent): PermissionAnswer | undefined {
  if (key === 'Escape') return 'deny';
  if (key !== 'Enter') return undefined;
  if (metaKey || ctrlKey) return 'always';
  // A button that has the focus is pressed by the key itself.
  return target instanceof HTMLButtonElement ? undefined : 'once';
}

/** Asks whether the agent may touch a folder or run a command. */
export function PermissionPrompt({ request, onAnswer }: PermissionPromptProps) {
  // The dialog keeps its words while it fades out.
  const [shown, setShown] = useState(request);
  if (request && request !== shown) setShown(request);
  const content = useRef<HTMLDivElement>(null);
  const shownSince = useRef(new Map<number, number>());
  const requestId = request?.requestId;
  const isOpen = requestId !== undefined;

  useEffect(() => {
    if (requestId !== undefined) shownSince.current.set(requestId, performance.now());
  }, [requestId]);

  const answer = (given: PermissionAnswer, moment: number) => {
    if (!request || (given === 'always' && request.isOnlyForNow)) return;
    const since = shownSince.current.get(request.requestId) ?? moment;
    if (moment - since >= GRACE_TIME) onAnswer(request.requestId, given);
  };

  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.isComposing || event.repeat || event.defaultPrevented) return;
    // The top dialog holds the focus, so a key that is pressed elsewhere is meant for another one.
    const isForUs = content.current?.closest('[role=dialog]')?.contains(event.target as Node);
    const given = isForUs ? answerOfKey(event) : undefined;
    if (!given) return;
    event.preventDefault();
    answer(given, event.timeStamp);
  });
  useEffect(() => {
    if (!isOpen) return;
    const listener = (event: KeyboardEvent) => onKeyDown(event);
    addEventListener('keydown', listener);
    return () => removeEventListener('keydown', listener);
  }, [isOpen]);

  const isQuickInput = location.pathname.startsWith('/mini-chat');
  return (
    <CustomModal
      open={isOpen}
      label={shown?.title ?? t('folder_bash_modal_initial_title')}
      width={isQuickInput ? 536 : 640}
      maskClassName={isQuickInput ? 'mini-chat-command-modal-mask' : undefined}
      className={isQuickInput ? 'mini-chat-command-modal-content' : undefined}
      onCancel={() => answer('deny', performance.now())}
    >
      <div ref={content} className={styles.content}>
        <h2 className={styles.title}>{shown?.title || t('folder_bash_modal_initial_title')}</h2>
        <PermissionQuestion
          text={asQuestion(shown?.content || t('folder_bash_modal_initial_desc'))}
          command={shown?.command}
          subjects={[...(shown?.paths ?? []), ...(shown?.reasons ?? []).filter((text) => text !== shown?.command)]}
        />
        <div className={styles.buttons}>
          {BUTTONS.filter(({ answer }) => answer !== 'always' || !shown?.isOnlyForNow).map((button) => (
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
      </div>
    </CustomModal>
  );
}

function asQuestion(text: string): string {
  if (/[?？]\s*$/.test(text)) return text;
  return isChineseLanguage(getLanguage()) ? `${text}？` : `${text} ?`;
}
