import { get, type Operations } from '../server/operation.ts';
import { page } from './page.ts';

const document = (title: string, text: string) =>
  get(() => page(title, `<h1>${title}</h1>${text}`, { wide: true }), 'open');

/** Pages of the public web site that the client links to. */
export const documentPages: Operations = {
  '/': document(
    'Orbisk Agent',
    '<p>This is the web site of the development service. It keeps the <a href="/mails">mails</a> that it would send, a <a href="/phone">phone</a> to sign in with in China, and <a href="/tasks">tasks</a> that begin on the web.</p>',
  ),
  '/doc/en/terms-of-service.html': document(
    'Terms of Service',
    '<p>This service runs on your own machine, for development. There is nothing to agree to.</p>',
  ),
  '/doc/en/privacy-policy.html': document(
    'Privacy Policy',
    '<p>What you write stays on this machine, in the data folder of the development service. Delete the folder, and it is gone.</p>',
  ),
  '/about': document('About Orbisk', '<p>The makers of Orbisk Agent introduce themselves here.</p>'),
  '/community/*': document('Community', '<p>Users of Orbisk Agent meet here.</p>'),
  '/legacy-chat/history': document('Historical Chats', '<p>There are no chats from before.</p>'),
  '/download': document('Download', '<p>The application lies on your machine already.</p>'),
  '/share/*': document('A shared task', '<p>Whoever has the link reads the task here.</p>'),
  '/docs/changelog': document('Changelog', '<h2>3.0.6</h2><p>The first version with a development service.</p>'),
  '/region-restriction.html': document(
    'Not available here',
    '<p>Orbisk Agent is not available in your region yet.</p>',
  ),
  '/doc/zh/agreement.html': document('服务协议', '<p>本服务仅在你自己的电脑上运行，用于开发，无需同意任何条款。</p>'),
  '/doc/zh/privacy-policy.html': document(
    '隐私政策',
    '<p>你输入的内容只保存在本机的数据文件夹中，删除文件夹即可清除。</p>',
  ),
  '/doc/zh/download-watermark-rules.html': document(
    '去除水印规则',
    '<p>去除水印后，请自行说明内容由人工智能生成。</p>',
  ),
};
