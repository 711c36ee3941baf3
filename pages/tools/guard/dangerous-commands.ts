import type { TextKey } from '#pages/base/translate.ts';

interface DangerousCommandCategory {
  readonly commands: readonly string[];
  readonly question: TextKey;
}

export const DANGEROUS_COMMANDS = {
  DISK_OPERATIONS: { commands: ['dd', 'fdisk', 'parted'], question: 'folder_bash_write_modal_confirm' },
  DISK_FORMATTING: { commands: ['mkfs', 'format'], question: 'folder_bash_format_modal_desc' },
  FILE_DELETION: { commands: ['rm', 'rmdir'], question: 'folder_bash_delete_modal_desc' },
  PRIVILEGE_ESCALATION: { commands: ['sudo', 'su'], question: 'folder_bash_admin_modal_desc' },
  SYSTEM_CONTROL: {
    commands: ['shutdown', 'reboot', 'halt', 'poweroff', 'init'],
    question: 'folder_bash_execute_modal_desc',
  },
  PERMISSION_MODIFICATION: {
    commands: ['chmod', 'chown', 'chgrp'],
    question: 'folder_bash_permissionchange_modal_desc',
  },
} as const satisfies Record<string, DangerousCommandCategory>;

/** How to ask about a command, if it is one that can do harm. `mkfs.ext4` is `mkfs` for one kind of disk. */
export function questionAbout(name: string): TextKey | undefined {
  const command = name.toLowerCase().replace(/^mkfs\..*/, 'mkfs');
  return Object.values<DangerousCommandCategory>(DANGEROUS_COMMANDS).find(({ commands }) => commands.includes(command))
    ?.question;
}
