// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { QuietSheet } from '../sheet/sheet.tsx';
import { QgMenuItem, QgPopover } from './menu.tsx';
import { useMenu } from './use-menu.ts';

afterEach(cleanup);
const focusedText = () => document.activeElement?.textContent;

/**
 * A leading `-` disables an item. By default the disabled one stands between two others, so the
 * arrows have something to skip.
 */
function MenuButton({ items = ['Edit', '-Copy', 'Delete'] }: { items?: string[] }) {
  const menu = useMenu();
  return (
    <>
      <button type="button" {...menu.button()}>
        More
      </button>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} label="Rose" onClose={menu.close}>
          {items.map((item) => (
            <QgMenuItem key={item} disabled={item.startsWith('-')} onClick={() => {}}>
              {item}
            </QgMenuItem>
          ))}
        </QgPopover>
      )}
    </>
  );
}

test('the arrow keys go round the items that can be chosen', async () => {
  render(<MenuButton />);
  await userEvent.click(screen.getByText('More'));
  // No item is checked, so the focus starts on the first one that is enabled.
  expect(focusedText()).toBe('Edit');
  await userEvent.keyboard('{ArrowDown}');
  expect(focusedText()).toBe('Delete');
  await userEvent.keyboard('{ArrowDown}');
  expect(focusedText()).toBe('Edit');
  await userEvent.keyboard('{ArrowUp}{Home}{End}');
  expect(focusedText()).toBe('Delete');
});

// Tab is handled by `handleMenuKey`, which lets Escape pass, and the second press by the button's
// own `onClick`. That press must not count as one outside as well: the click would then find the
// menu closed and open it again.
test.each([
  ['Tab', () => userEvent.keyboard('{Tab}')],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['a second press on its button', () => userEvent.click(screen.getByText('More'))],
])('%s closes it, and the focus goes back to its button', async (_, leave) => {
  render(<MenuButton />);
  await userEvent.click(screen.getByText('More'));
  await leave();
  expect(screen.queryByRole('menu')).toBeNull();
  expect(focusedText()).toBe('More');
});

test.each([
  ['a press outside', () => document.body.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))],
  ['a new window size', () => window.dispatchEvent(new Event('resize'))],
  ['a page that scrolls', () => document.dispatchEvent(new Event('scroll'))],
])('%s closes it, its own scrolling does not', async (_, happen) => {
  render(<MenuButton />);
  await userEvent.click(screen.getByText('More'));
  // This event doesn't bubble, but a capturing listener further up still gets it and has to tell
  // the menu's scrolling from the page's.
  screen.getByRole('menu').dispatchEvent(new Event('scroll'));
  expect(screen.queryByRole('menu')).not.toBeNull();
  happen();
  // The events are sent by hand and not through Testing Library, so React may render the closed
  // menu a little later.
  await vi.waitFor(() => expect(screen.queryByRole('menu')).toBeNull());
});

// The only item is disabled, so `itemsOf` is empty and there is no first item to focus. The keys
// have nowhere to go either, and the focus must stay on the menu.
test('a menu without a choice takes the focus itself', async () => {
  render(<MenuButton items={['-Copy']} />);
  await userEvent.click(screen.getByText('More'));
  await userEvent.keyboard('{ArrowDown}{End}');
  expect(document.activeElement).toBe(screen.getByRole('menu'));
});

test('Escape closes the menu on a sheet first, and then the sheet', async () => {
  const dismissed = vi.fn();
  render(
    <QuietSheet size="s" label="Rose" onEscape={dismissed}>
      <MenuButton />
    </QuietSheet>,
  );
  await userEvent.click(screen.getByText('More'));
  // The menu is drawn inside the dialog's element, so the two layers compete for the same Escape.
  expect(screen.getByRole('dialog').contains(screen.getByRole('menu'))).toBe(true);
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('menu')).toBeNull();
  // The first Escape must end at the menu; otherwise one key press would close both. The second
  // finds only the sheet.
  expect(dismissed).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(dismissed).toHaveBeenCalledOnce();
});
