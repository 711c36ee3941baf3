import { Form } from 'antd';
import { useState } from 'react';
import { DomainProvider } from '#contract/records/website-codes.ts';
import { t } from '#pages/base/translate.ts';
import { validateDomain } from '#pages/base/addresses/website-domain.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { FormFooter } from '#pages/ui/dialogs/FormFooter.tsx';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { Radio } from '#pages/ui/fields/Radio.tsx';
import { useOpeningState } from '#pages/ui/dialogs/use-opening-state.ts';
import { dnsHostRecord } from '../../dns-host-record.ts';
import { spaceDomainHost } from '../../space-domain-host.ts';
import { disconnectDomain } from '../change-website.ts';
import { followDomain } from '../domains-under-way.ts';
import { useWebsite, type WebsitePlace } from '../website-place.ts';
import { connectDomain, type TakenDomain } from './connect-domain.ts';
import styles from './ConnectCustomDomainModal.module.css';
import { EntriDialog, type RegistrarRequest } from './EntriDialog.tsx';

const { Entri, OrbiskSpace } = DomainProvider;

/** What belongs to one opening of the dialog. */
interface Entry {
  readonly name: string;
  readonly picked?: DomainProvider;
  /** Another chat has the domain. */
  readonly holder?: { readonly chatId: number; readonly taken?: TakenDomain };
}

/** Gives a website one more address: a name below the service's own domain, or a domain of the user's. */
export default function ConnectCustomDomainModal({ isOpen, request, close }: DialogProps<'connectDomain'>) {
  const website = useWebsite(request);
  const [entry, setEntry] = useOpeningState<Entry>(request, () => ({ name: '' }));
  const [isConnecting, setIsConnecting] = useState(false);
  const [registrar, setRegistrar] = useState<{ readonly place: WebsitePlace; readonly request: RegistrarRequest }>();

  const hasSpaceDomain = website?.connect_domains?.some(({ type }) => type === OrbiskSpace) ?? false;
  const mode = entry.picked ?? (hasSpaceDomain && !isChinaEdition() ? Entri : OrbiskSpace);
  const domain = spaceDomainHost(entry.name, mode);
  const { isValid, error } = validateDomain({ domain: entry.name, domainMode: mode });
  const isRoot = isValid && mode === Entri && dnsHostRecord(domain) === '@';
  const isClosed = mode === OrbiskSpace && hasSpaceDomain;
  const change = (fields: Partial<Entry>) => setEntry({ ...entry, holder: undefined, ...fields });

  const connect = async () => {
    if (!isValid || isRoot || isClosed || isConnecting) return;
    setIsConnecting(true);
    const connection = await connectDomain(request, domain, mode);
    setIsConnecting(false);
    if (connection?.step === 'taken') change({ holder: connection });
    if (connection?.step === 'registrar') setRegistrar({ place: request, request: connection.request });
    if (connection?.step === 'connected' || connection?.step === 'registrar') close();
  };
  const leaveRegistrar = (place: WebsitePlace, connected?: string) => {
    setRegistrar(undefined);
    if (connected) followDomain(place, connected, Entri);
    else toast.error(t('domain_connection_error'));
  };

  return (
    <>
      <CustomModal open={isOpen} title={t('connect_custom_domain_title')} width={540} closeOnEscape onCancel={close}>
        <Form layout="vertical" onFinish={() => void connect()}>
          <FormItem label={t('domain_type')}>
            <Radio.Group
              aria-label={t('domain_type')}
              className={styles.types}
              value={mode}
              onChange={({ target }) => change({ picked: target.value as DomainProvider })}
            >
              <Hint text={hasSpaceDomain && t('orbisk_space_mode_tip')}>
                <span>
                  <Radio value={OrbiskSpace} disabled={hasSpaceDomain}>
                    {t('orbisk_space_mode')} (.{serviceSettings().spaceDomain})
                  </Radio>
                </span>
              </Hint>
              {!isChinaEdition() && <Radio value={Entri}>{t('custom_domain_mode')}</Radio>}
            </Radio.Group>
          </FormItem>
          <FormItem
            label={t(mode === OrbiskSpace ? 'subdomain_name' : 'domain_name')}
            htmlFor="custom-domain"
            validateStatus={error ? 'error' : undefined}
            help={error || undefined}
          >
            <Input
              id="custom-domain"
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog is there to type a domain
              autoFocus
              spellCheck={false}
              aria-invalid={Boolean(error)}
              disabled={isClosed}
              readOnly={isConnecting}
              value={entry.name}
              placeholder={t(mode === OrbiskSpace ? 'enter_subdomain_placeholder' : 'enter_domain_placeholder')}
              suffix={mode === OrbiskSpace && <span className={styles.suffix}>.{serviceSettings().spaceDomain}</span>}
              onChange={({ target }) => change({ name: target.value.trim().toLowerCase() })}
            />
          </FormItem>
          {isRoot && (
            <output className={styles.notice}>
              <span>{t('root_domain_not_support_custom_domain')}</span>
              <Button type="button" variant="grayOutline" onClick={() => change({ name: `www.${entry.name}` })}>
                {t('set_prefix_www')}
              </Button>
            </output>
          )}
          {entry.holder && <Holder {...entry.holder} onFreed={() => change({})} />}
          <FormFooter
            cancelText={t('general_cancel')}
            saveText={t(isConnecting ? 'website_connecting' : 'website_connect_custom_domain')}
            isSaving={isConnecting}
            isDisabled={!isValid || isRoot || isClosed}
            onCancel={close}
            onSave={() => void connect()}
          />
        </Form>
      </CustomModal>
      {registrar && (
        <EntriDialog request={registrar.request} onClose={(connected) => leaveRegistrar(registrar.place, connected)} />
      )}
    </>
  );
}

interface HolderProps {
  readonly chatId: number;
  readonly taken?: TakenDomain;
  readonly onFreed: () => void;
}

/** The chat that has the domain, and the way to take it from there. */
function Holder({ chatId, taken, onFreed }: HolderProps) {
  const [isFreeing, setIsFreeing] = useState(false);
  const free = async ({ place, entry }: TakenDomain) => {
    setIsFreeing(true);
    const isFree = await disconnectDomain(place, entry);
    setIsFreeing(false);
    if (!isFree) return;
    toast.success(t('domain_unbind_successfully_bind_domain_now'));
    onFreed();
  };
  return (
    <output className={styles.notice}>
      <span>{t('bind_to_chat', chatId)}</span>
      <Button type="button" variant="grayOutline" onClick={() => openUrl(`${siteLinks().site}/chat?id=${chatId}`)}>
        {t('chat_website_detail')}
      </Button>
      {taken && (
        <Button type="button" variant="redOutline" loading={isFreeing} onClick={() => void free(taken)}>
          {t('website_unbind')}
        </Button>
      )}
    </output>
  );
}
