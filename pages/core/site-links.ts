import { isChinaEdition } from './platform.ts';
import { serviceSettings } from './service-settings.ts';

/** Where the application links to: pages of the public site, and places that the build names, which may be none. */
export function siteLinks() {
  const settings = serviceSettings();
  const { siteOrigin } = settings;
  const resolve = (address: string) => address && new URL(address, siteOrigin).href;
  return {
    site: siteOrigin,
    terms: `${siteOrigin}/doc/${isChinaEdition() ? 'zh/agreement' : 'en/terms-of-service'}.html`,
    privacy: `${siteOrigin}/doc/${isChinaEdition() ? 'zh' : 'en'}/privacy-policy.html`,
    /** Only in the China edition. */
    watermarkRules: `${siteOrigin}/doc/zh/download-watermark-rules.html`,
    docs: `${siteOrigin}/docs/changelog`,
    download: `${siteOrigin}/download`,
    formerChats: `${siteOrigin}/legacy-chat/history?type=all`,
    /** A picture that leads a phone to the app. */
    downloadCode: resolve(settings.downloadCodeUrl),
    builderProgram: resolve(settings.agentBuilderProgramUrl),
    community: resolve(settings.communityInviteUrl),
    github: resolve(settings.githubUrl),
    twitter: resolve(settings.twitterUrl),
    huggingFace: resolve(settings.huggingFaceUrl),
    mail: resolve(settings.contactMailUrl),
    maker: resolve(settings.makerUrl),
  };
}
