/** Which kind of page a path shows. */
export function classifyPage(path = '') {
  const isExpertChatPage = path.includes('/expert/chat');
  return {
    isShare: path.includes('/share'),
    isGallery: path.includes('/gallery'),
    isSchedulePage: path.includes('/schedule'),
    isExpertChatPage,
    isChatPage: path.includes('/chat') && !isExpertChatPage,
    isHome: path === '/',
  } as const;
}
