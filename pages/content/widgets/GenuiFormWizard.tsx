import clsx from 'clsx';
import { cloneElement, isValidElement, useMemo, useState, type ReactElement } from 'react';
import { tIn } from '#pages/base/translate.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { FormContext } from './form-context.ts';
import type { FormPageProps } from './GenuiFormPage.tsx';
import { useFormAnswers } from './use-form-answers.ts';
import { contentsOf, type WidgetProps } from './widget-props.ts';

interface FormWizardProps extends WidgetProps {
  readonly title?: string;
}

const isPage = (child: unknown): child is ReactElement<FormPageProps> => isValidElement(child);

/** Questions on one or several pages, whose answers go out as one message. */
export function GenuiFormWizard({ title, node, className, children }: FormWizardProps) {
  const { answers, answer, text, isLocked, submit } = useFormAnswers(node);
  const { language } = useChatSurroundings();
  const [chosen, setCurrent] = useState(0);
  const pages = contentsOf(children).filter(isPage);
  const current = Math.min(chosen, Math.max(pages.length - 1, 0));
  const isSingle = pages.length === 1;
  // oxlint-disable-next-line react/exhaustive-deps -- `answer` does the same at all times
  const form = useMemo(() => ({ answers, isLocked, answer }), [answers, isLocked]);
  const heading = pages[current]?.props.title ?? title;

  return (
    <section
      aria-label={title ?? heading}
      className={clsx('genui-form-wizard', isSingle && 'genui-form-wizard--single-page', className)}
    >
      {heading && <h3 className="genui-form-wizard-title">{heading}</h3>}
      {pages.length > 1 && (
        <div className="genui-form-wizard-progress">
          {pages.map((_, place) => {
            const isClickable = isLocked || place <= current;
            return (
              <button
                key={place}
                type="button"
                aria-label={`${place + 1} / ${pages.length}`}
                aria-current={place === current ? 'step' : undefined}
                disabled={!isClickable}
                className={clsx('genui-form-wizard-segment', place <= current && 'active', isClickable && 'clickable')}
                onClick={() => setCurrent(place)}
              />
            );
          })}
        </div>
      )}
      <FormContext value={form}>
        <div className="genui-form-wizard-content">
          {pages.map((page, place) => (
            <div key={page.key ?? place} hidden={place !== current}>
              {cloneElement(page, { hideTitle: true })}
            </div>
          ))}
        </div>
      </FormContext>
      <div className="genui-form-wizard-buttons">
        {current > 0 && (
          <Button variant="gray" className="genui-btn-secondary" onClick={() => setCurrent(current - 1)}>
            {tIn(language, 'form_previous')}
          </Button>
        )}
        <span className="genui-form-wizard-space" />
        {current < pages.length - 1 ? (
          <Button key="next" variant="black" className="genui-btn-primary" onClick={() => setCurrent(current + 1)}>
            {tIn(language, 'form_next')}
          </Button>
        ) : (
          // What an option says need not be what it sends: here it can be read, before and after.
          <Hint key="submit" text={text} className="genui-form-hint">
            <Button variant="black" className="genui-btn-primary" aria-disabled={!submit} onClick={submit}>
              {tIn(language, isLocked ? 'form_submitted' : 'submit')}
            </Button>
          </Hint>
        )}
      </div>
    </section>
  );
}
