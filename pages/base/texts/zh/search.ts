import type { search as english } from '../en/search.ts';

export const search = {
  no_recent_searches: '暂无最近搜索',
  search_btn: '搜索',
  search_delete_cancel: '取消',
  search_delete_cancle: '取消',
  search_delete_delete: '删除',
  search_delete_description:
    '确定要删除此任务吗？如果此任务有网站，删除任务的同时也会删除网站，网站将无法访问。请注意，删除网站可能需要一些时间。',
  search_delete_title: '删除任务',
  search_list_last_week: '上周',
  search_list_lastweek: '上周',
  search_list_older: '更早',
  search_list_today: '今天',
  search_list_yesterday: '昨天',
  search_new_task: '新任务',
  search_no_result: '没有搜索结果',
  search_source: '个来源',
  search_source_next: '下一个来源',
  search_source_previous: '上一个来源',
  search_sources: '个来源',
  search_title: '搜索',
  search_failed: '搜索失败。',
  open_in_new_tab: '在新标签页中打开',
  save_title: '保存',
  search_results: '搜索结果',
  recent_tasks: '最近的任务',
} satisfies Record<keyof typeof english, string>;
