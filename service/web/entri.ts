import { DomainProvider } from '#contract/records/website-codes.ts';
import type { Cloud } from '../server/cloud.ts';
import { get, type Operations } from '../server/operation.ts';

/** Plays Entri's script: its dialog asks no registrar, and is believed whatever it sets up. */
const script = (origin: string) => `{
  const showEntri = ({ userId, prefilledDomain: domain, dnsRecords }) => {
    const dialog = document.createElement('dialog');
    dialog.style.cssText = 'width: 400px; padding: 24px; border: 0; border-radius: 16px; font: 16px/1.6 system-ui';
    const records = dnsRecords.map(({ type, host, value }) => type + ' ' + host + ' → ' + value);
    const close = (success) => {
      dialog.remove();
      dispatchEvent(new CustomEvent('onEntriClose', { detail: { domain, success } }));
    };
    const button = (name, act) => Object.assign(document.createElement('button'), { textContent: name, onclick: act });
    const setUp = async () => {
      await fetch('${origin}/entri/set-up?' + new URLSearchParams({ userId, domain }), { mode: 'no-cors' });
      close(true);
    };
    const text = Object.assign(document.createElement('p'), { textContent: domain + ': ' + records.join(', ') });
    dialog.append(text, button('Set up', setUp), ' ', button('Cancel', () => close(false)));
    dialog.oncancel = () => close(false);
    document.body.append(dialog);
    dialog.showModal();
  };
  window.entri = { showEntri, connectDomain: showEntri };
}`;

export const entriPages = ({ origin, domains }: Cloud): Operations => ({
  '/entri.js': get(
    () => new Response(script(origin()), { headers: { 'content-type': 'text/javascript; charset=utf-8' } }),
    'open',
  ),
  '/entri/set-up': get(({ query }) => {
    const [chatId, websiteId] = (query.get('userId') ?? '').split('-').map(Number);
    domains.connect(Number(chatId), Number(websiteId), query.get('domain') ?? '', DomainProvider.Entri);
    return new Response();
  }, 'open'),
});
