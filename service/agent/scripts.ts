import type { ChatStatus } from '#contract/records/chat.ts';
import { CUSTOM_MCP_KEY } from '#contract/records/connector.ts';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { ExpertStore } from '../store/expert-store.ts';
import type { Connections } from '../connectors/connections.ts';
import type { ConnectorStore } from '../connectors/connector-store.ts';
import type { DeployedSites } from '../store/deployed-sites.ts';
import type { ObjectStore } from '../store/object-store.ts';
import { askForDatabase, askForSecrets, findAccessAnswer } from './access-scripts.ts';
import { useConnectors } from './ask-connectors.ts';
import type { AwaitedReports } from './awaited-reports.ts';
import { checkOrders, exploreShop, shopForUser } from './browser-scripts.ts';
import { shopInCloud } from './cloud-browser-script.ts';
import type { CloudBrowsers } from './cloud-browser.ts';
import {
  answerAnything,
  askUser,
  fail,
  makeReport,
  reasonFirst,
  takeAnswer,
  writeLongAnswer,
} from './cloud-scripts.ts';
import { bringEverything } from './delivery-scripts.ts';
import { makeEveryFile } from './every-file.ts';
import { useEveryTool } from './every-tool.ts';
import { answerAsExpert } from './expert-answers.ts';
import { buildExpert } from './expert-builder.ts';
import { makeConnector } from './make-connector.ts';
import * as machine from './machine-scripts.ts';
import { makeSlides } from './slide-scripts.ts';
import { sendFiles, takeFileOfUser } from './transfer-scripts.ts';
import { createSchedule, sumUpNews } from './schedule-scripts.ts';
import { askSubAgent } from './sub-agent.ts';
import type { Turn } from './turn.ts';
import { deployFolder, publishSite } from './website-scripts.ts';
import { askWithForm, showCards } from './widget-scripts.ts';

/** What scripts need beside their chat. */
export interface Tools {
  readonly origin: () => string;
  readonly storageOrigin: () => string;
  readonly experts: ExpertStore;
  readonly objects: ObjectStore;
  readonly sites: DeployedSites;
  readonly reports: AwaitedReports;
  readonly connectors: ConnectorStore;
  readonly connections: Connections;
  readonly browsers: CloudBrowsers;
}

/**
 * Plays one answer. `details` are what the instruction names, such as a path. The returned status is the chat's,
 * "finished" without one.
 */
export type Script = (turn: Turn, tools: Tools, ...details: string[]) => Promise<ChatStatus | void>;

/** An agent that has a machine of its own in the cloud uses the browser there. */
const shop: Script = (turn, tools) =>
  (turn.feed.chats.find(turn.chatId)?.agent_pod_ip ? shopInCloud : shopForUser)(turn, tools);

/** The first that matches plays. Tools of the user's machine are only used when the instruction begins with them. */
const SCRIPTS: readonly (readonly [asked: RegExp, script: Script])[] = [
  [/^(?:run|运行|执行)\s+([\s\S]+)$/i, machine.runCommand],
  [/^(?:read|读取)\s+(\S+\.\w+)$/i, machine.readFileOfUser],
  [/^(?:write|写入)\s+(\S+?\.\w+)\s*[:：]\s*([\s\S]*)$/i, machine.writeFileOfUser],
  [/^replace\s+(.+?)\s+with\s+(.+?)\s+in\s+(\S+)$/i, machine.editFileOfUser],
  [/^把\s*(.+?)\s*替换[为成]\s*(.+?)[，,]?\s*在\s*(\S+)\s*中$/, machine.editFileOfUser],
  [/^(?:search my files for|在文件中搜索)\s*(.+)$/i, machine.searchFilesOfUser],
  [/^(?:list|列出)\s+(\S*\*\S*)$/i, machine.listFilesOfUser],
  [/^(?:take|取走)\s+(\S+\.\w+)$/i, takeFileOfUser],
  [/^(?:send me files|发送文件给我)/i, sendFiles],
  [/^(?:deploy|部署)\s+(\S+)$/i, deployFolder],
  [
    /\b(?:every|each) (?:\w+day|hour|day|month|morning|afternoon|evening|night)\b|每(?:个)?(?:小时|天|日|工作日|月|周|星期)/i,
    createSchedule,
  ],
  [/\b(?:sum up|summary of).*\bnews\b|新闻/i, sumUpNews],
  [/\bmake (?:me )?slides\b|制作[^。]*幻灯片/i, makeSlides],
  [/\bpublish a website\b|发布一个网站/i, publishSite],
  [/^(?:shop for me|替我购物)/i, shop],
  [/^(?:check my orders|查看我的订单)/i, checkOrders],
  [/^(?:explore the shop|逛逛商店)/i, exploreShop],
  [/\blong answer\b|长回答/i, writeLongAnswer],
  [/\bthink first\b|先思考/i, reasonFirst],
  [/\bask me a question\b|问我一个问题/i, askUser],
  [/\bask with a form\b|用表单提问/i, askWithForm],
  [/\bshow me cards\b|展示卡片/i, showCards],
  [/\bask for (?:a secret|secrets)\b|索取密钥/i, askForSecrets],
  [/\bask for a database\b|索取数据库/i, askForDatabase],
  [/\bask my connectors\b|询问我的连接器/i, useConnectors],
  [/\bmake a connector\b|制作一个连接器/i, makeConnector],
  [/\bask a sub-agent\b|请子智能体帮忙/i, askSubAgent],
  [/\buse your tools\b|用一遍你的工具/i, useEveryTool],
  [/\bmake a report\b|生成一份报告/i, makeReport],
  [/\bbring me everything\b|把所有成果带给我/i, bringEverything],
  [/\ba file of each kind\b|每种文件各一个/i, makeEveryFile],
  [/^(?:please )?fail\b|失败一次/i, fail],
];

/** With these words the user lets a paused agent go on. */
const GO_ON = /^(?:please continue the task|请继续执行任务)$/i;

/** What the user wants; after a pause it is what they wanted before. */
function wishOf({ feed, chatId, instruction }: Turn): string {
  if (!GO_ON.test(instruction.trim())) return instruction;
  const isWish = ({ msg_type: type, msg_content: text }: ChatMessage) =>
    type === MessageType.User && !GO_ON.test(text.trim());
  return feed.chats.messages(chatId).findLast(isWish)?.msg_content ?? instruction;
}

export function chooseScript(turn: Turn): Script {
  const { feed, chatId } = turn;
  const { expert_usage_mode: mode, selected_mcps: connectors } = feed.chats.find(chatId) ?? {};
  if (mode === ExpertUsageMode.Editing) return buildExpert;
  if (connectors?.includes(CUSTOM_MCP_KEY)) return makeConnector;
  const before = feed.chats.messages(chatId, 6).findLast(({ msg_type: type }) => type === MessageType.Agent);
  if (before?.tool_call?.tool_type === ToolType.AskHuman) return takeAnswer;
  const goOn = findAccessAnswer(before);
  if (goOn && !SCRIPTS.some(([asked]) => asked.test(turn.instruction.trim()))) return goOn;
  // What comes after the verb may be written as code, and the sentence may end with a full stop.
  const text = wishOf(turn)
    .trim()
    .replace(/^(\S+) `(.+)`$/, '$1 $2')
    .replace(/(\w)[.。]$/, '$1');
  for (const [asked, script] of SCRIPTS) {
    const [, ...details] = asked.exec(text) ?? [];
    if (asked.test(text)) return (turn, tools) => script(turn, tools, ...details);
  }
  return mode ? answerAsExpert : answerAnything;
}
