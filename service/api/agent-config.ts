import type { AgentConfig, ChatSceneTab } from '#contract/records/agent-config.ts';

/** A ring with a sign in it. */
const icon = (sign: string) =>
  `<svg viewBox="0 0 16 16" fill="none" stroke="currentColor" stroke-width="1.4" stroke-linecap="round"><circle cx="8" cy="8" r="6.5"/><path d="${sign}"/></svg>`;

type Words = readonly [english: string, chinese: string];

/** What the client may show, and with which examples. */
export function agentConfig(origin: string): AgentConfig {
  const sample = (name: string) => `${origin}/samples/${name}`;
  const scenes = (language: 0 | 1): ChatSceneTab[] => {
    const say = (...words: Words) => words[language];
    const weekend = { prompt: say('Plan a weekend by the sea for two', '为两个人计划一个海边周末') };
    const tides = { prompt: say('Explain the tides with one drawing', '用一幅图解释潮汐') };
    const regularTasks = [
      { prompt: say('Every morning at 8, sum up the news', '每天早上 8 点总结新闻') },
      { prompt: say('Every Friday afternoon, prepare my weekly report', '每周五下午准备我的周报') },
      { prompt: say('On the first day of every month, back up my notes', '每月 1 日备份我的笔记') },
    ];
    return [
      { type: 'schedule', name: say('Every day', '每天'), icon: icon('M8 5v3l2 2'), data: regularTasks },
      {
        type: 'research',
        name: say('Research', '研究'),
        icon: icon('M5 8h6'),
        iconColor: '#2f6f62',
        data: [weekend, tides],
      },
      {
        type: 'image',
        name: say('Pictures', '图片'),
        icon: icon('M5 10l2-3 2 2 2-3'),
        iconColor: '#a4552d',
        data: [
          { prompt: say('Paint the harbour in the morning', '画清晨的港口'), imgUrl: sample('morning.svg') },
          { prompt: say('Paint the harbour in the evening', '画傍晚的港口'), imgUrl: sample('evening.svg') },
        ],
      },
      {
        type: 'website',
        name: say('Websites', '网站'),
        icon: icon('M2 8h12'),
        data: [
          { prompt: say('Build a site for a ferry company', '为渡轮公司做一个网站'), imgUrl: sample('ferry.svg') },
        ],
      },
      {
        type: 'video',
        name: say('Videos', '视频'),
        icon: icon('M7 6l3 2-3 2z'),
        data: [
          { prompt: say('Film', '影片') },
          { prompt: say('Film the sun going down', '拍摄日落'), videoUrl: sample('evening.webm') },
        ],
      },
      {
        type: 'ppt',
        name: say('Slides', '幻灯片'),
        icon: icon('M5 6h6v4H5z'),
        data: [
          {
            prompt: say('Make slides about our harbour', '制作关于港口的幻灯片'),
            pptImages: [sample('morning.svg'), sample('ferry.svg'), sample('evening.svg')],
          },
        ],
      },
      { type: 'education', name: say('Learning', '学习'), icon: icon('M8 5v6'), data: [tides] },
    ];
  };
  return {
    max_upload_file_size: 100,
    enable_checkpoint_timestamp: 1,
    enable_second_edit: true,
    enable_experts_desktop: true,
    sub_agent_mode: {
      enable_project_setting: true,
      enable_rollback: true,
      name_limit: 50,
      description_limit: 200,
      system_prompt_limit: 50_000,
    },
    wechat_qrcode: `${origin}/assets/qr-code.svg`,
    desktop_chat_scene_tabs_config: { en: scenes(0), zh: scenes(1) },
  };
}

/** They come up by themselves, so they are switched on by whoever wants to see them. */
export function announcements(origin: string): AgentConfig {
  const cases_list = ['morning', 'ferry', 'evening'].map((name) => ({
    src: `${origin}/samples/${name}.svg`,
    prompt: `Draw the harbour: ${name}`,
  }));
  return {
    show_case_modal: { enable: true },
    show_cases_list_modal: {
      enable: true,
      title: 'What others have made',
      description: 'Choose one, and the agent begins.',
      btn_text: 'Try it',
      cases_list,
    },
    update_modal: {
      update_time: 1,
      title: 'Pictures from words',
      title_tags: ['New'],
      content: `<p>Say what you want to see. <a href="${origin}/docs">Read more</a></p><img src="${origin}/samples/morning.svg" alt="" onload="alert(1)">`,
    },
  };
}
