/** What the agent says it can be asked for, in English and Chinese. `scripts.ts` listens for these very words. */
export const CLOUD_OFFERS: readonly (readonly [english: string, chinese: string])[] = [
  [
    '**Write a long answer**: headings, a table, code, math and a diagram',
    '**写一篇长回答**：标题、表格、代码、公式和图表',
  ],
  ['**Think first**: my reasoning, then the answer', '**先思考**：先给出思考过程，再回答'],
  ['**Ask me a question**: I wait for your reply', '**问我一个问题**：我会等你回复'],
  ['**Ask with a form**: several questions at once', '**用表单提问**：一次问几个问题'],
  ['**Show me cards**: cards, tabs and steps', '**展示卡片**：卡片、标签页和步骤'],
  ['**Ask for secrets**: keys that only you have', '**索取密钥**：只有你知道的密钥'],
  ['**Ask for a database**: one of your own', '**索取数据库**：使用你自己的数据库'],
  ['**Make a report**: a file to keep', '**生成一份报告**：一个可以保存的文件'],
  ['**Make a file of each kind**: sheet, document, film', '**每种文件各一个**：表格、文档、视频'],
  ['**Use your tools**: a long task with a step of each kind', '**用一遍你的工具**：每类工具各一个步骤的长任务'],
  ['**Ask a sub-agent**: another agent does a part of the work', '**请子智能体帮忙**：由另一个智能体完成一部分工作'],
  ['**Ask my connectors**: what they say, and how to add one', '**询问我的连接器**：它们的消息，以及如何添加'],
  ['**Make a connector**: you can add it afterwards', '**制作一个连接器**：完成后可以添加'],
  ['**Make slides**: a deck that you can edit', '**制作幻灯片**：可以编辑的演示文稿'],
  ['**Publish a website**', '**发布一个网站**'],
  ['**Every morning at 8, sum up the news**: I do it by myself', '**每天早上 8 点总结新闻**：我会自动完成'],
  ['**Fail**: a task that ends badly', '**失败一次**：一个以失败告终的任务'],
];

export const MACHINE_OFFERS: readonly (readonly [english: string, chinese: string])[] = [
  ['**Run ls -la**', '**运行 ls -la**'],
  [
    '**Write notes.txt: Buy ferry tickets**, then **Read notes.txt**',
    '**写入 notes.txt：买渡轮票**，然后**读取 notes.txt**',
  ],
  ['**Replace ferry with tram in notes.txt**', '**把渡轮替换为缆车，在 notes.txt 中**'],
  ['**Search my files for tickets**, or **List \\*.txt**', '**在文件中搜索 票**，或**列出 \\*.txt**'],
  ['**Shop for me**: in a browser beside the chat; you sign in', '**替我购物**：在对话旁的浏览器中进行，由你登录'],
  ['**Check my orders**, **Explore the shop**', '**查看我的订单**、**逛逛商店**'],
  [
    '**Take notes.txt**, **Send me files**, **Deploy my-site**',
    '**取走 notes.txt**、**发送文件给我**、**部署 my-site**',
  ],
];
