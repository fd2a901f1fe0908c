/*
 * Checks in a real browser how `Command` filters its items, moves the highlight by keys and treats
 * Enter during a composition. Both tests render the same two groups, which include a disabled item
 * and one with an extra keyword, and share one mock for the choices.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../styles.css'
import { Command, CommandInput } from './Command.tsx'
import { CommandEmpty, CommandGroup, CommandItem, CommandList } from './CommandList.tsx'

const chosen = vi.fn()

const showBlocks = () =>
  render(
    <Command>
      <CommandInput aria-label="Search" />
      <CommandList>
        <CommandEmpty>Nothing found</CommandEmpty>
        <CommandGroup heading="Text">
          <CommandItem value="Quote" onSelect={chosen} />
          <CommandItem value="Column" disabled onSelect={chosen} />
          <CommandItem value="Code block" keywords={['program']} onSelect={chosen} />
        </CommandGroup>
        <CommandGroup heading="Media">
          <CommandItem value="Comic" onSelect={chosen} />
        </CommandGroup>
      </CommandList>
    </Command>,
  )

test('typing narrows the list, and the keys choose among what is left', async () => {
  await showBlocks()
  const search = page.getByLabelText('Search')
  // The locator is evaluated at each use, so it follows the highlight from item to item.
  const highlighted = page.getByRole('option', { selected: true })
  await expect.element(highlighted).toHaveAttribute('data-value', 'Quote')

  await search.fill('co')
  // "Column" comes earlier in the list, but it is disabled and so never highlighted.
  await expect.element(highlighted).toHaveAttribute('data-value', 'Code block')
  await userEvent.keyboard('{ArrowDown}{Enter}')
  expect(chosen).toHaveBeenLastCalledWith('Comic')
  // Only "Code block" and "Comic" can be chosen now, so ArrowDown on the last wraps round to the
  // first.
  await userEvent.keyboard('{ArrowDown}{Enter}')
  expect(chosen).toHaveBeenLastCalledWith('Code block')

  // Only the keyword of "Code block" matches, which leaves the "Media" group without an item.
  await search.fill('program')
  await expect.element(page.getByText('Media')).not.toBeVisible()
  await expect.element(page.getByText('Nothing found')).not.toBeVisible()
  await search.fill('prose')
  await expect.element(page.getByText('Nothing found')).toBeVisible()
})

test('the Enter that ends a composition chooses nothing, also in Safari, where only its key code tells', async () => {
  await showBlocks()
  // The mock is shared, so calls from the test before would count here.
  chosen.mockClear()
  const search = page.getByLabelText('Search').element()
  // The events must bubble, because `Command` handles keys on the element around the input.
  const press = (init: KeyboardEventInit) =>
    search.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, ...init }))
  press({ isComposing: true, keyCode: 229 })
  press({ keyCode: 229 })
  expect(chosen).not.toHaveBeenCalled()
  // An ordinary Enter does choose, which shows that the events above were ignored for their
  // composition alone.
  press({ keyCode: 13 })
  expect(chosen).toHaveBeenCalledOnce()
})
