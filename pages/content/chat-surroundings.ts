import { createContext, useContext, type ComponentType, type ReactNode } from 'react';

export interface HtmlPageInMessage {
  readonly msg_id: number;
  /** The place of its block among those of the message, as `splitMarkdownBlocks` cuts them. */
  readonly idx: number;
}

/** How forms in messages are answered. */
export interface ChatForms {
  /** Tells of every change that may concern the answers. */
  readonly subscribe: (listener: () => void) => () => void;
  /** The first answer after a message that `isAnswer` knows as one to its form. */
  readonly findAnswer: (msgId: number, isAnswer: (text: string) => boolean) => string | undefined;
  /** Answers whether the service has them. */
  readonly send: (chatId: number, text: string) => Promise<boolean>;
}

export interface UserStepProps {
  readonly msgId?: number;
  /** The agent's explanation. */
  readonly children?: ReactNode;
}

/** What a message needs to know of the chat that shows it. */
export interface ChatSurroundings {
  readonly chatId: number | null;
  /** The language of the chat, which need not be that of the application. */
  readonly language?: 'en' | 'zh-Hans';
  /** The chat's working folder on this machine: relative paths start there. */
  readonly folder?: string;
  /** The chat has no folder on this machine: the service has the files that its messages name. */
  readonly livesWithService?: boolean;
  /** The agent works in a browser in the cloud, which can be watched. */
  readonly hasCloudBrowser?: boolean;
  /** The panel beside the chat can show steps, sources and files. The quick-input window has none. */
  readonly hasPanel?: boolean;
  /** Opens an HTML page of a message; without it such pages show as code. */
  readonly openHtmlPage?: (page: HtmlPageInMessage) => void;
  /** Without it nobody can write to the chat, and forms are locked. */
  readonly forms?: ChatForms;
  /** Lets the user do in the agent's browser what the agent must not; without it only the explanation shows. */
  readonly UserStep?: ComponentType<UserStepProps>;
}

export const ChatSurroundingsContext = createContext<ChatSurroundings>({ chatId: null });

export function useChatSurroundings(): ChatSurroundings {
  return useContext(ChatSurroundingsContext);
}

/** The chat around a view, null outside any. */
export function useChatIdContext(): number | null {
  return useChatSurroundings().chatId;
}
