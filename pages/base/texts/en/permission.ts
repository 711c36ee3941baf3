export const permission = {
  command_refused: 'Command is not allowed by user',
  file_permission_modal_desc: 'Allow Orbisk Agent to read, write, and edit your file {{file}}',
  file_permission_modal_title: 'File access permission',
  folder_action_modal_allow_once: 'Allow once',
  folder_action_modal_always_allow: 'Always allow',
  folder_action_modal_deny: 'Deny',
  folder_bash_admin_modal_desc:
    'Orbisk Agent needs admin access for this task. This allows system-level modifications. Allow and continue?',
  folder_bash_delete_modal_desc: 'Orbisk Agent is about to delete {{path}}. This cannot be undone. Allow and continue?',
  folder_bash_execute_modal_desc: 'Orbisk Agent is about to execute: {{command}}. Allow and continue?',
  folder_bash_format_modal_desc:
    'Orbisk Agent is about to format {{path}}. All data will be removed. Allow and continue?',
  folder_bash_modal_initial_desc: 'Allow Orbisk Agent to do this task?',
  folder_bash_modal_initial_title: 'Request permission',
  folder_bash_modal_title: 'Bash command permission',
  folder_bash_permissionchange_modal_desc:
    'Orbisk Agent is about to change permissions for {{path}}. This may affect file accessibility. Allow and continue?',
  folder_bash_write_modal_confirm:
    'Orbisk Agent is about to write data directly to {{path}}. This may overwrite existing data. Allow and continue?',
  folder_permission_modal_desc_1: 'Allow Orbisk Agent to read, write, and edit your folder {{folderone}}',
  folder_permission_modal_desc_2:
    'Allow Orbisk Agent to read, write, and edit your folders {{folderone}} and {{foldertwo}}',
  folder_permission_modal_desc_3:
    'Allow Orbisk Agent to read, write, and edit your folders {{folderone}}, {{foldertwo}}, and {{folderthree}}',
  folder_permission_modal_desc_3_plus:
    'Allow Orbisk Agent to read, write, and edit your folders {{folderone}}, {{foldertwo}}, {{folderthree}}, and {{n}} more?',
  folder_permission_modal_title: 'Folder access permission',
  folder_trust_workspace_btn_cancel: 'Cancel',
  folder_trust_workspace_btn_confirm: 'Trust Workspace',
  folder_trust_workspace_desc:
    'Orbisk Agent will have permission to read, write, edit, and delete files in this directory and its subdirectories. Only continue if you trust this workspace.',
  folder_trust_workspace_modal_title: 'Trust this workspace?',
  place_permission_modal_desc: 'Allow Orbisk Agent to read, write, and edit {{names}}',
  security_warning: 'Security warning',
  security_warning_tip: 'Only continue if you trust where this comes from.',
  path_refused: 'File path is not allowed by user',
  permission_reach: '“%s” counts in this task, “%s” in all tasks.',
  permission_reach_exact: '“%s” counts for exactly this command, “%s” in all tasks.',
  permission_reach_now: 'The answer counts for this one call.',
  permission_runs_in: 'It runs in',
} as const;
