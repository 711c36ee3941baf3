export const SideBarKey = {
  NewTask: 'newTask',
  Gallery: 'gallery',
  Chat: 'chat',
  Search: 'search',
  Agents: 'agents',
} as const;
export type SideBarKey = (typeof SideBarKey)[keyof typeof SideBarKey];
