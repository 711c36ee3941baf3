interface DialogText {
  readonly title: string;
  readonly message: (detail: string) => string;
  readonly buttons: string[];
}
export interface UpdateTexts {
  readonly available: DialogText;
  readonly none: DialogText;
  readonly ready: DialogText;
  readonly error: DialogText;
  readonly connectionError: string;
}

const en: UpdateTexts = {
  available: {
    title: 'Update Available',
    message: (version) => `A new version ${version} is available. Would you like to download it now?`,
    buttons: ['Download', 'Later'],
  },
  none: {
    title: 'No Updates',
    message: (version) => `You're running the latest version (${version}).`,
    buttons: ['OK'],
  },
  ready: {
    title: 'Update Ready',
    message: (version) =>
      `Version ${version} has been downloaded. Would you like to install it now? The app will restart.`,
    buttons: ['Install Now', 'Later'],
  },
  error: { title: 'Update Error', message: (reason) => `Failed to update: ${reason}`, buttons: ['OK'] },
  connectionError: 'Network connection error. Please check your network and try again later.',
};

const zh: UpdateTexts = {
  available: {
    title: '发现新版本',
    message: (version) => `发现新版本 ${version}，是否立即下载？`,
    buttons: ['立即下载', '稍后再说'],
  },
  none: { title: '无可用更新', message: (version) => `当前已是最新版本 (${version})`, buttons: ['确定'] },
  ready: {
    title: '更新已就绪',
    message: (version) => `版本 ${version} 已下载完成，是否立即安装？应用将会重启。`,
    buttons: ['立即安装', '稍后安装'],
  },
  error: { title: '更新错误', message: (reason) => `更新失败: ${reason}`, buttons: ['确定'] },
  connectionError: '网络连接错误，请检查网络后重试。',
};

export const getUpdateTexts = (language: string): UpdateTexts => (language === 'en' ? en : zh);
