import type { permission as english } from '../en/permission.ts';

export const permission = {
  command_refused: '用户未允许执行此命令',
  file_permission_modal_desc: '允许 Orbisk Agent 读取、写入和编辑您的文件 {{file}}',
  file_permission_modal_title: '文件访问权限',
  folder_action_modal_allow_once: '仅允许一次',
  folder_action_modal_always_allow: '始终允许',
  folder_action_modal_deny: '拒绝',
  folder_bash_admin_modal_desc: 'Orbisk Agent 需要管理员权限来执行此任务，这将允许修改系统。允许并继续吗？',
  folder_bash_delete_modal_desc: 'Orbisk Agent 即将删除 {{path}}。此操作无法撤销。允许并继续吗？',
  folder_bash_execute_modal_desc: 'Orbisk Agent 即将执行：{{command}}。允许并继续吗？',
  folder_bash_format_modal_desc: 'Orbisk Agent 即将格式化 {{path}}。所有数据都将被清除。允许并继续吗？',
  folder_bash_modal_initial_desc: '允许 Orbisk Agent 执行此任务吗？',
  folder_bash_modal_initial_title: '请求权限',
  folder_bash_modal_title: '命令执行权限',
  folder_bash_permissionchange_modal_desc:
    'Orbisk Agent 即将更改 {{path}} 的权限。这可能影响文件的访问。允许并继续吗？',
  folder_bash_write_modal_confirm: 'Orbisk Agent 即将直接向 {{path}} 写入数据。这可能覆盖现有数据。允许并继续吗？',
  folder_permission_modal_desc_1: '允许 Orbisk Agent 读取、写入和编辑您的文件夹 {{folderone}}',
  folder_permission_modal_desc_2: '允许 Orbisk Agent 读取、写入和编辑您的文件夹 {{folderone}} 和 {{foldertwo}}',
  folder_permission_modal_desc_3:
    '允许 Orbisk Agent 读取、写入和编辑您的文件夹 {{folderone}}、{{foldertwo}} 和 {{folderthree}}',
  folder_permission_modal_desc_3_plus:
    '允许 Orbisk Agent 读取、写入和编辑您的文件夹 {{folderone}}、{{foldertwo}}、{{folderthree}} 以及另外 {{n}} 个文件夹吗？',
  folder_permission_modal_title: '文件夹访问权限',
  folder_trust_workspace_btn_cancel: '取消',
  folder_trust_workspace_btn_confirm: '信任工作区',
  folder_trust_workspace_desc:
    'Orbisk Agent 将有权读取、写入、编辑和删除此目录及其子目录中的文件。请仅在信任此工作区时继续。',
  folder_trust_workspace_modal_title: '信任此工作区吗？',
  place_permission_modal_desc: '允许 Orbisk Agent 读取、写入和编辑 {{names}}',
  security_warning: '安全提醒',
  security_warning_tip: '请仅在信任其来源时继续。',
  path_refused: '用户未允许访问此文件路径',
  permission_reach: '“%s”在本任务内有效，“%s”对所有任务有效。',
  permission_reach_exact: '“%s”仅对这条命令有效，“%s”对所有任务有效。',
  permission_reach_now: '您的回答只对这一次调用有效。',
  permission_runs_in: '运行位置：',
} satisfies Record<keyof typeof english, string>;
