import { useEffect, useMemo } from 'react';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { type Delivery, studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { useOpenPath } from '../links/use-open-path.ts';
import { kindOfFiles, siteAt } from './deliverable.ts';
import { DeliveredFiles } from './DeliveredFiles.tsx';
import { DeliveredSites } from './DeliveredSites.tsx';

interface DeliverableCardsProps {
  readonly chatId: number;
  readonly paths: readonly string[];
}

/** What the agent has made, to look at and to open beside the chat: websites first. */
export default function DeliverableCards({ chatId, paths }: DeliverableCardsProps) {
  const dispatch = useAppDispatch();
  const { hasPanel } = useChatSurroundings();
  const openPath = useOpenPath();
  const known = useAppSelector(({ history }) => history.chatHistoryMap[chatId]?.chat_websites);
  const websites = useMemo(() => Object.values(known ?? {}), [known]);
  const sites = paths.flatMap((path) => siteAt(path, websites) ?? []);
  const files = paths.filter((path) => !siteAt(path, websites));
  const kind = kindOfFiles(files);

  const shownIds = sites.flatMap(({ website }) => website?.website_id ?? []).join();
  useEffect(() => {
    // Their own cards give way.
    if (shownIds) dispatch(studioActions.setDeliverAssetsMatchedWebsites(shownIds.split(',').map(Number)));
  }, [dispatch, shownIds]);

  const show = (deliverAssetsFileType: Delivery['deliverAssetsFileType'], fileList: string[], filePath: string) =>
    dispatch(studioActions.showDelivery({ deliverAssetsFileType, fileList, filePath }));
  const openSite = (address: string) => {
    if (!hasPanel) return openUrl(address);
    const addresses = sites.map((site) => site.address);
    return show('web', addresses, address);
  };
  const openFile = (path: string) => {
    const isMedia = kind === 'image' || kind === 'video' || kind === 'music';
    if (webAddress(path) && !isMedia) openUrl(path);
    else if (!hasPanel || kind === 'mixed' || kind === 'other') openPath(path);
    else show(kind, [...files], path);
  };

  return (
    <>
      {sites.length > 0 && <DeliveredSites chatId={chatId} sites={sites} onOpen={openSite} />}
      {files.length > 0 && <DeliveredFiles chatId={chatId} paths={files} kind={kind} onOpen={openFile} />}
    </>
  );
}
