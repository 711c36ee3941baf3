import { useLayoutEffect, useRef } from 'react';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import { StorageType } from '#contract/records/chat.ts';
import { addToDraft } from '#pages/chat/drafts/drafts.ts';
import { useDraft } from '#pages/chat/drafts/use-draft.ts';
import { useChatSocket } from '#pages/chat/sending/use-chat-socket.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { websiteAt } from '../website-at.ts';
import { codeOfElement } from './code-of-element.ts';
import { EditModeInput } from './EditModeInput.tsx';
import styles from './ElementInstruction.module.css';
import { placeBeside } from './place-beside.ts';

interface ElementInstructionProps {
  readonly element: PickedElement;
  /** That of the site. */
  readonly address: string;
}

/** Stands beside the picked element of a site, and takes what the agent is to change about it. */
export function ElementInstruction({ element, address }: ElementInstructionProps) {
  const dispatch = useAppDispatch();
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const chat = useAppSelector(({ history }) => history.chatHistoryMap[chatId ?? 0]);
  // The box goes with its element; what was typed waits for the next one.
  const { text, setText } = useDraft(`element-${chatId}`);
  const { sendMessage } = useChatSocket({
    autoConnect: false,
    onClearInput: () => {
      setText('');
      dispatch(editModeActions.setWebEditModeOpen(false));
    },
    restoreInput: (unsent) => addToDraft(String(chatId), { text: unsent, files: [] }),
  });
  const code =
    chat?.storage_type === StorageType.Nas
      ? codeOfElement(element, websiteAt(chat.chat_websites, address)?.dist_path)
      : undefined;

  const goToCode = () => {
    dispatch(studioActions.setStudioSelectedKey(StudioTab.files));
    dispatch(studioActions.setCodeHighlight(code && { ...code, chatId: chatId ?? undefined }));
  };

  return (
    <div ref={useBeside(element)} className={styles.instruction}>
      <EditModeInput
        focusKey={element.timestamp}
        text={text}
        setText={setText}
        onSend={() => void sendMessage(text)}
        onCancel={() => dispatch(editModeActions.setClickedNode(null))}
        onGotoCode={code && goToCode}
      />
    </div>
  );
}

/** As laid out: the panel around it may still be growing. */
const sizeOf = ({ offsetWidth: width, offsetHeight: height }: HTMLElement) => ({ width, height });

/** Keeps a box beside the element while it grows, and while its surroundings change their size. */
function useBeside({ rect }: PickedElement) {
  const box = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const area = box.current?.offsetParent;
    if (!box.current || !(area instanceof HTMLElement)) return;
    const observer = new ResizeObserver(() => {
      if (!box.current) return;
      const { left, top } = placeBeside(rect, sizeOf(box.current), sizeOf(area));
      box.current.style.translate = `${left}px ${top}px`;
    });
    observer.observe(box.current);
    observer.observe(area);
    return () => observer.disconnect();
  }, [rect]);
  return box;
}
