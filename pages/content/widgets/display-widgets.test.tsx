import { render, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { beforeAll, expect, test } from 'vitest';
import { markdownLibrary } from '../markdown/load-markdown.ts';
import { MessageMarkdown } from '../markdown/MessageMarkdown.tsx';
import './display-widgets.ts';

beforeAll(() => markdownLibrary.load());

const item = '<genui-li-item>One</genui-li-item>';
const column = '<genui-text>Text</genui-text>';
const cases: readonly [name: string, text: string, selector: string][] = [
  ['any item makes a card a list', `<genui-card title="t"><b>x</b>${item}</genui-card>`, '.genui-card__items > li'],
  ['a card of texts', '<genui-card title="t"><b>x</b></genui-card>', '.genui-card__content > b'],
  ['items in items', `<genui-card><genui-li-item heading="h">${item}</genui-li-item></genui-card>`, 'li > ul > li'],
  ['one step', `<genui-stepcard>${column}</genui-stepcard>`, '.genui-stepcard--single .ant-col-24'],
  ['two steps', `<genui-stepcard>${column.repeat(2)}</genui-stepcard>`, '.genui-stepcard--dual .ant-col-12'],
  ['more steps', `<genui-stepcard>${column.repeat(4)}</genui-stepcard>`, '.genui-stepcard--scroll .genui-row-nowrap'],
  [
    'lists and texts in cards below each other, with indents',
    '<genui-stepcard>\n    <genui-card title="a">\n\n    - One\n    - Two\n\n    </genui-card>\n\n    <genui-card title="b">\n\n    *Text*\n    </genui-card>\n</genui-stepcard>',
    '.ant-col:has(ul li + li) + .ant-col [aria-label="b"] em',
  ],
  ['a row', '<genui-row wrap="false"><genui-col>x</genui-col></genui-row>', '.genui-row:not(.genui-row-nowrap)'],
  [
    'a step that is open at first',
    '<genui-step-collapse defaultActiveKey="step-1"><genui-step-collapse-item label="a">x</genui-step-collapse-item><genui-step-collapse-item label="b">y</genui-step-collapse-item></genui-step-collapse>',
    '.genui-step-collapse__item:not(.expanded) + .expanded',
  ],
  [
    'a tab that is open at first',
    '<genui-tabs defaultActiveKey="tab-1"><genui-tabs-item label="a">x</genui-tabs-item><genui-tabs-item label="b">y</genui-tabs-item></genui-tabs>',
    '[role=tab][aria-selected=true][id$="tab-1"]',
  ],
  ['a width', '<genui-box maxwidth="320">x</genui-box>', '.genui-box-maxwidth-320[style*="max-width: 320px"]'],
  ['a width with its unit', '<genui-box maxwidth="320px">x</genui-box>', '.genui-box[style*="max-width: 320px"]'],
];

test.each(cases)('%s', async (_, text, selector) => {
  const { container } = render(<MessageMarkdown>{text}</MessageMarkdown>);
  await waitFor(() => expect(container.querySelector(selector)).not.toBeNull());
});

test('steps open and close by themselves, tabs show one at a time', async () => {
  render(
    <MessageMarkdown>
      {
        '<genui-step-collapse>text<genui-step-collapse-item label="Ticket">At the pier</genui-step-collapse-item></genui-step-collapse>\n\n<genui-tabs><genui-tabs-item label="Spring">Mild</genui-tabs-item><genui-tabs-item label="Summer">Warm</genui-tabs-item></genui-tabs>'
      }
    </MessageMarkdown>,
  );
  const step = await screen.findByRole('button', { name: 'Ticket' });
  expect(screen.queryByText('At the pier')).toBeNull();
  await userEvent.click(step);
  expect(screen.getByText('At the pier')).toBeVisible();
  await userEvent.click(screen.getByRole('tab', { name: 'Summer' }));
  await waitFor(() => expect(screen.getByText('Warm')).toBeVisible());
  expect(screen.getByText('Mild')).not.toBeVisible();
});
