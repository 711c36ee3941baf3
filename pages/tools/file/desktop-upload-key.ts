import dayjs from 'dayjs';
import { appStore } from '#pages/core/store/app-store.ts';

const randomOwner = () =>
  [...crypto.getRandomValues(new Uint8Array(8))].map((byte) => (byte % 36).toString(36)).join('');

/** The name under which a file of this machine is kept in the object storage. */
export function buildDesktopUploadKey({ file_path: path }: { readonly file_path: string }): string {
  const owner = appStore.getState().user.realUserID || randomOwner();
  const name = path.split(/[\\/]/).at(-1) ?? '';
  const extension = name.includes('.') ? name.split('.').at(-1) : '';
  return `desktop_upload/${owner}/${dayjs().format('YYYYMMDD')}/${crypto.randomUUID()}.${extension}`;
}
