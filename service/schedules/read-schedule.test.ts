import { expect, test } from 'vitest';
import { readSchedule } from './read-schedule.ts';

test.each([
  ['Every morning at 8, sum up the news', '0 8 * * *', 'Sum up the news'],
  ["Send me a summary of today's news every morning at 8:30", '30 8 * * *', "Send me a summary of today's news"],
  ['Remind me of my pills every evening at 9.', '0 21 * * *', 'Remind me of my pills'],
  ['Every night at 12, dim the lights', '0 0 * * *', 'Dim the lights'],
  ['Every day at 12 am, back up my notes', '0 0 * * *', 'Back up my notes'],
  ['every day at 5pm tell me a joke', '0 17 * * *', 'Tell me a joke'],
  ['Prepare my weekly report every Friday afternoon', '0 14 * * 5', 'Prepare my weekly report'],
  ['Check my website every hour and tell me if it is down', '0 * * * *', 'Check my website and tell me if it is down'],
  ['Back up my notes on the first day of every month', '0 8 1 * *', 'Back up my notes'],
  ['Every weekday at 7, list my meetings', '0 7 * * 1-5', 'List my meetings'],
  ['每天早上 8 点总结新闻', '0 8 * * *', '总结新闻'],
  ['每周五下午准备我的周报', '0 14 * * 5', '准备我的周报'],
  ['每周日晚上9点半，提醒我倒垃圾', '30 21 * * 0', '提醒我倒垃圾'],
  ['每小时检查一次我的网站，无法访问时通知我', '0 * * * *', '检查一次我的网站，无法访问时通知我'],
  ['每月 1 日备份我的笔记', '0 8 1 * *', '备份我的笔记'],
])('%s', (sentence, expression, instruction) => {
  expect(readSchedule(sentence)).toEqual({ expression, instruction });
});

test.each(['Make a file of each kind', 'Read everything at 8 Main Street', '每种文件各一个'])(
  '%s: no schedule',
  (text) => {
    expect(readSchedule(text)).toBeUndefined();
  },
);
