import { app, Menu, type MenuItemConstructorOptions } from 'electron';
import { isDev, isProd, isStaging, isTest } from '#main/config/env.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { checkForUpdatesByUser } from '#main/modules/updater/updater.ts';
import { logger } from '#main/utils/logger.ts';
import {
  closeTabOrWindow,
  type MenuWindows,
  openContributorPage,
  openDocs,
  openSettings,
  reloadPage,
  startNewChat,
  uploadLogs,
} from './menu-commands.ts';
import { getMenuText, type MenuText } from './menu-language.ts';

type Items = MenuItemConstructorOptions[];

const isMac = process.platform === 'darwin';
const separator: MenuItemConstructorOptions = { type: 'separator' };

/** A command that takes a while; its failure is the log's matter. */
const run = (command: () => Promise<unknown>) => () =>
  void command().catch((error: unknown) => logger.error({ msg: '[Menu] Command failed:', error }));

const closeOrQuit = (text: MenuText): MenuItemConstructorOptions =>
  isMac ? { label: text('Close', '关闭'), role: 'close' } : { label: text('Quit', '退出'), role: 'quit' };

const editItems = (text: MenuText): Items => [
  { label: text('Undo', '撤销'), role: 'undo' },
  { label: text('Redo', '重做'), role: 'redo' },
  separator,
  { label: text('Cut', '剪切'), role: 'cut' },
  { label: text('Copy', '复制'), role: 'copy' },
  { label: text('Paste', '粘贴'), role: 'paste' },
];

const linkItems = (text: MenuText): Items => [
  { label: text('Contribute', '贡献'), click: run(openContributorPage) },
  { label: text('Docs', '产品文档'), click: run(openDocs) },
];

const logItems = (text: MenuText, openLogs: () => Promise<void>): Items => [
  ...(isProd || isStaging ? [separator, { label: text('Upload Logs', '上传日志'), click: run(uploadLogs) }] : []),
  ...(isStaging || isTest ? [separator, { label: text('Open Logs', '打开日志'), click: run(openLogs) }] : []),
];

/** The menu of the main window. */
export function setupMenu(windows: MenuWindows) {
  const text = getMenuText();
  const tabs = getTabController();
  const applicationItems: Items = [
    { label: text('About Orbisk Agent', '关于 Orbisk Agent'), role: 'about' },
    separator,
    { label: text('Settings', '设置'), accelerator: 'CmdOrCtrl+,', click: () => openSettings(windows) },
    separator,
    { role: 'services' },
    separator,
    { label: text('Hide', '隐藏'), role: 'hide' },
    { role: 'hideOthers' },
    { role: 'unhide' },
    separator,
    { label: text('Quit', '退出'), role: 'quit' },
  ];
  const fileItems: Items = [
    { label: text('New Chat', '新建对话'), accelerator: 'CommandOrControl+K', click: () => startNewChat(windows) },
    {
      label: text('New Mini Chat', '新建小窗'),
      accelerator: 'Alt+A',
      click: run(() => windows.createMiniChatWindow()),
    },
    { label: text('New Tab', '新建标签页'), accelerator: 'CmdOrCtrl+T', click: () => void tabs.createTab() },
    {
      label: text('Close Tab', '关闭标签页'),
      accelerator: 'CmdOrCtrl+W',
      click: (_item, window) => closeTabOrWindow(window),
    },
  ];
  const windowItems: Items = [
    { label: text('Minimize', '最小化'), role: 'minimize' },
    { label: text('Toggle Fullscreen', '切换全屏'), role: 'togglefullscreen' },
    separator,
    {
      label: text('Reload', '重新加载'),
      accelerator: 'CmdOrCtrl+R',
      click: (_item, window) => reloadPage(window),
    },
    separator,
    closeOrQuit(text),
  ];
  const updateItems: Items = isDev
    ? []
    : [{ label: text('Check for Updates', '检查更新'), click: run(checkForUpdatesByUser) }];
  install([
    ...(isMac ? [{ label: app.name, submenu: applicationItems }] : []),
    { label: text('File', '文件'), submenu: fileItems },
    {
      label: text('Edit', '编辑'),
      submenu: [
        ...editItems(text),
        { label: text('Delete', '删除'), role: 'delete' },
        { label: text('Select All', '全选'), role: 'selectAll' },
      ],
    },
    { label: text('Window', '窗口'), submenu: windowItems },
    {
      label: text('Help', '帮助'),
      submenu: [...linkItems(text), ...updateItems, ...logItems(text, windows.createLogViewerWindow)],
    },
  ]);
}

/** The reduced menu of the onboarding and the login window. */
export function setupLoginMenu({ createLogViewerWindow }: Pick<MenuWindows, 'createLogViewerWindow'>) {
  const text = getMenuText();
  const applicationItems: Items = [
    { label: text('About Orbisk Agent', '关于 Orbisk Agent'), role: 'about' },
    separator,
    { label: text('Hide', '隐藏'), role: 'hide' },
    { label: text('Hide Others', '隐藏其他'), role: 'hideOthers' },
    { label: text('Unhide', '显示所有'), role: 'unhide' },
    separator,
    { label: text('Quit', '退出'), role: 'quit' },
  ];
  install([
    ...(isMac ? [{ label: app.name, submenu: applicationItems }] : []),
    {
      label: text('Edit', '编辑'),
      submenu: [...editItems(text), { label: text('Select All', '全选'), role: 'selectAll' }],
    },
    {
      label: text('Window', '窗口'),
      submenu: [{ label: text('Minimize', '最小化'), role: 'minimize' }, closeOrQuit(text)],
    },
    { label: text('Help', '帮助'), submenu: [...linkItems(text), ...logItems(text, createLogViewerWindow)] },
  ]);
}

const install = (template: Items) => Menu.setApplicationMenu(Menu.buildFromTemplate(template));
