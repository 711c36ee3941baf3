import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { readCallOf } from '#pages/base/tool-calls/read-tool-call.ts';

/** A message in its place among the agent's steps. */
export interface MessageNode extends ChatMessage {
  readonly key: string;
  readonly children: readonly MessageNode[];
  readonly original_parent_msg_id?: number;
  /** Number of messages above it. */
  readonly level: number;
}

export interface MessageTree {
  /** The top level, each with its steps, by time. */
  readonly messages: readonly MessageNode[];
  /** Every message, those that the tree leaves out as well. */
  readonly messageMap: ReadonlyMap<number, MessageNode>;
}

const DEEPEST_LEVEL = 2;

/** A message that is still looking for its place. */
interface Draft {
  readonly message: ChatMessage;
  parentId?: number;
  level: number;
  children: Draft[];
}
type Drafts = ReadonlyMap<number, Draft>;

/**
 * Turns the flat list of a chat into the tree that is drawn: agents stand beside their callers, messages without
 * content vanish, and nothing lies deeper than two levels. Nodes that are as they were in `previous` are its own, so
 * that views can tell what has changed.
 */
export function buildMessageTree(messages: readonly ChatMessage[], previous?: MessageTree): MessageTree {
  const drafts = new Map(
    messages.map((message) => [
      message.msg_id,
      { message, parentId: message.parent_msg_id || undefined, level: 0, children: [] } as Draft,
    ]),
  );
  const parentOf = ({ parentId }: Draft) => (parentId === undefined ? undefined : drafts.get(parentId));
  /** Asks for each message from this level on beside which other one it should stand; nothing leaves it where it is. */
  const moveEach = (minimum: number, place: (draft: Draft, parent: Draft) => Pick<Draft, 'parentId'> | undefined) => {
    measureLevels(drafts);
    for (const draft of drafts.values()) {
      const parent = draft.level >= minimum ? parentOf(draft) : undefined;
      const placed = parent && place(draft, parent);
      if (placed) draft.parentId = placed.parentId;
    }
  };
  const hasType = (draft: Draft | undefined) => Boolean(draft?.message.tool_call?.tool_type);

  // An agent stands beside its caller.
  moveEach(1, ({ message }, parent) => (readCallOf(message)?.isAgent ? parent : undefined));
  // A parent without a type of tool only wraps its steps, unless it stands in a list of research tasks.
  moveEach(2, (_draft, parent) => {
    const isTaskList = parentOf(parent)?.message.tool_call?.tool_type === ToolType.DeepResearchTasks;
    return parent.parentId === undefined || hasType(parent) || isTaskList ? undefined : parent;
  });
  moveEach(DEEPEST_LEVEL + 1, (_draft, parent) => (parent.parentId === undefined ? undefined : parent));
  for (const draft of drafts.values()) draft.parentId = findFilledParent(draft, drafts);
  // A step of a tool leaves the text that it followed.
  moveEach(1, ({ level, message }, parent) => {
    const isStepOfText = level === 1 && readCallOf(message) && !readCallOf(parent.message);
    return isStepOfText && !parentOf(parent) ? { parentId: undefined } : undefined;
  });

  measureLevels(drafts);
  const top: Draft[] = [];
  for (const draft of drafts.values()) (parentOf(draft)?.children ?? top).push(draft);
  return toNodes(top, drafts, previous);
}

function measureLevels(drafts: Drafts): void {
  for (const draft of drafts.values()) draft.level = -1;
  for (const draft of drafts.values()) {
    const path: Draft[] = [];
    let above: Draft | undefined = draft;
    while (above && above.level < 0) {
      // A message that is reached a second time belongs to a cycle, and has a level already.
      above.level = 0;
      path.push(above);
      above = above.parentId === undefined ? undefined : drafts.get(above.parentId);
    }
    let level = above ? above.level + 1 : 0;
    for (const passed of path.toReversed()) passed.level = level++;
  }
}

/** The nearest message above that shows something by itself. */
function findFilledParent(draft: Draft, drafts: Drafts): number | undefined {
  const passed = new Set<number>();
  let { parentId } = draft;
  while (parentId !== undefined) {
    const parent = drafts.get(parentId);
    if (!parent || passed.has(parentId)) return undefined;
    if (hasContent(parent.message)) return parentId;
    passed.add(parentId);
    ({ parentId } = parent);
  }
  return undefined;
}

function hasContent(message: ChatMessage): boolean {
  const { msg_content, thinking_content, extra_info, attachments, msg_type: type } = message;
  if (msg_content || thinking_content || extra_info?.thinking_content || attachments?.length) return true;
  // These speak by themselves.
  const isNotice = type === MessageType.UserStopAgent || type === MessageType.ContinueWithAgent;
  return (
    isNotice ||
    type === MessageType.File ||
    type === MessageType.FileUserNotify ||
    readCallOf(message)?.isHidden === false
  );
}

/** The message from which a node was made. */
const sources = new WeakMap<MessageNode, ChatMessage>();

function toNodes(top: readonly Draft[], drafts: Drafts, previous: MessageTree | undefined): MessageTree {
  const messageMap = new Map<number, MessageNode>();

  const toNode = ({ message, parentId, level, children: drafted }: Draft): MessageNode => {
    const children = toList(drafted);
    const known = previous?.messageMap.get(message.msg_id);
    const isSame =
      known &&
      sources.get(known) === message &&
      known.parent_msg_id === parentId &&
      known.level === level &&
      known.children.length === children.length &&
      known.children.every((child, index) => child === children[index]);
    const node = isSame
      ? known
      : {
          ...message,
          key: String(message.msg_id ?? ''),
          children,
          original_parent_msg_id: message.parent_msg_id,
          parent_msg_id: parentId,
          level,
        };
    sources.set(node, message);
    messageMap.set(message.msg_id, node);
    return node;
  };
  const toList = (siblings: readonly Draft[]) =>
    byTime(siblings)
      .map(toNode)
      .filter((node) => node.children.length > 0 || hasContent(node));

  const messages = toList(top);
  // Messages whose parents form a cycle are not shown.
  for (const draft of drafts.values()) if (!messageMap.has(draft.message.msg_id)) toNode({ ...draft, children: [] });
  return { messages, messageMap };
}

/**
 * What the user writes stands below all that was there. As long as it is on its way, its id is its time, by the clock of
 * this machine: that of the service may be ahead.
 */
function byTime(drafts: readonly Draft[]): Draft[] {
  let latest = 0;
  const timed = drafts.map((draft) => {
    const { msg_id: id, msg_type: type, timestamp } = draft.message;
    const isOnItsWay = id === timestamp && (type === MessageType.User || type === MessageType.UserSelection);
    const time = isOnItsWay ? latest : timeOf(draft.message);
    latest = Math.max(latest, time);
    return { draft, time };
  });
  return timed.toSorted((a, b) => a.time - b.time).map(({ draft }) => draft);
}

const timeOf = ({ tool_call: call, timestamp }: ChatMessage) => call?.start_at || timestamp || 0;
