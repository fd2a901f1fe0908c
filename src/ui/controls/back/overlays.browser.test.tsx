import { useState } from 'react'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../styles.css'
import { initTranslations } from '../../../texts/translations.ts'
import { guardDoubleClicks } from '../../gestures/guardDoubleClicks.ts'
import { Choices } from '../fields/Choices.tsx'
import { BackAwarePopover } from '../floating/Popover.tsx'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuSub,
  ContextMenuSubContent,
  ContextMenuSubTrigger,
  ContextMenuTrigger,
} from '../menus/ContextMenu.tsx'
import {
  BackAwareDropdown,
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '../menus/DropdownMenu.tsx'
import { BackAwareDrawer } from '../panels/Drawer.tsx'
import { BackAwareModal } from '../panels/Modal.tsx'
import { PanelHeader } from '../panels/Panel.tsx'

const shown = (...texts: string[]) => texts.filter((text) => page.getByText(text, { exact: true }).query())

const closings: [string, () => unknown][] = [
  ['Back', () => window.history.back()],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  [
    'a click outside',
    () => userEvent.click(document.documentElement, { position: { x: 5, y: 5 }, force: true }),
  ],
]

beforeAll(async () => {
  await initTranslations()
})

beforeEach(() => page.viewport(1000, 700))

test.each(closings)('%s closes one overlay at a time, from the top', async (_name, close) => {
  await render(
    <BackAwareDrawer defaultOpen>
      <PanelHeader>Drawer</PanelHeader>
      <BackAwareModal defaultOpen>
        <PanelHeader>Modal</PanelHeader>
        <BackAwarePopover trigger={<button type="button">Open popover</button>}>
          <p>Popover</p>
          <DropdownMenu modal={false}>
            <DropdownMenuTrigger>Open menu</DropdownMenuTrigger>
            <DropdownMenuContent>
              <DropdownMenuItem>Menu</DropdownMenuItem>
            </DropdownMenuContent>
          </DropdownMenu>
        </BackAwarePopover>
      </BackAwareModal>
    </BackAwareDrawer>,
  )
  await page.getByText('Open popover').click()
  await page.getByText('Open menu').click()
  const overlays = ['Drawer', 'Modal', 'Popover', 'Menu']
  await expect.poll(() => shown(...overlays)).toEqual(overlays)
  while (overlays.pop()) {
    await close()
    await expect.poll(() => shown('Drawer', 'Modal', 'Popover', 'Menu')).toEqual(overlays)
  }
})

function Question() {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <button type="button" onClick={() => setOpen(true)}>
        Install
      </button>
      <BackAwareModal isOpen={isOpen} onOpenChange={setOpen}>
        <PanelHeader>Modal</PanelHeader>
      </BackAwareModal>
    </>
  )
}

test.each([
  ['dialog', 'Install', 'Modal', <Question key="dialog" />],
  [
    'menu',
    'Open menu',
    'Edit',
    <BackAwareDropdown key="menu" trigger={<button type="button">Open menu</button>}>
      <DropdownMenuItem>Edit</DropdownMenuItem>
    </BackAwareDropdown>,
  ],
])('a %s that a double click has opened stays', async (_kind, opener, content, element) => {
  guardDoubleClicks()
  await render(element)
  // It opens between the two clicks, as it does for people.
  await userEvent.dblClick(page.getByText(opener), { delay: 100 })
  await expect.element(page.getByText(content)).toBeVisible()
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(shown(content)).toEqual([content])
})

test('Back closes a submenu before the context menu that it belongs to', async () => {
  await render(
    <ContextMenu>
      <ContextMenuTrigger>Note</ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuSub>
          <ContextMenuSubTrigger>Share</ContextMenuSubTrigger>
          <ContextMenuSubContent>
            <ContextMenuItem>Link</ContextMenuItem>
          </ContextMenuSubContent>
        </ContextMenuSub>
      </ContextMenuContent>
    </ContextMenu>,
  )
  await page.getByText('Note').click({ button: 'right' })
  await page.getByText('Share').click()
  const menus = ['Share', 'Link']
  await expect.poll(() => shown('Share', 'Link')).toEqual(menus)
  while (menus.pop()) {
    window.history.back()
    await expect.poll(() => shown('Share', 'Link')).toEqual(menus)
  }
})

test('choices in a drawer can be clicked, though a press may also begin a swipe', async () => {
  const onChange = vi.fn()
  const options = ['Light', 'Dark'].map((value) => ({ value, label: value }))
  await render(
    <BackAwareDrawer defaultOpen>
      <PanelHeader>Drawer</PanelHeader>
      <Choices label="Look" options={options} value="Light" onChange={onChange} />
    </BackAwareDrawer>,
  )
  await page.getByRole('radio', { name: 'Dark' }).click()
  expect(onChange).toHaveBeenCalledExactlyOnceWith('Dark')
})

test('a menu in a dialog is rendered inside it, and returns the focus to its trigger', async () => {
  await render(
    <BackAwareModal defaultOpen>
      <PanelHeader>Modal</PanelHeader>
      <BackAwareDropdown trigger={<button type="button">Open menu</button>}>
        <DropdownMenuItem>Edit</DropdownMenuItem>
      </BackAwareDropdown>
    </BackAwareModal>,
  )
  await page.getByText('Open menu').click()
  await expect.element(page.getByRole('dialog').getByRole('menuitem', { name: 'Edit' })).toBeVisible()
  await page.getByText('Edit').click()
  await expect.element(page.getByText('Edit')).not.toBeInTheDocument()
  // The dialog could take the focus a frame later.
  await new Promise((resolve) => setTimeout(resolve, 50))
  await expect.element(page.getByText('Open menu')).toHaveFocus()
})

test('a menu whose trigger mounted behind a dialog still opens after the dialog has unmounted', async () => {
  const dialog = document.body.appendChild(document.createElement('div'))
  dialog.role = 'dialog'
  await render(
    <BackAwareDropdown trigger={<button type="button">Open menu</button>}>
      <DropdownMenuItem>Edit</DropdownMenuItem>
    </BackAwareDropdown>,
  )
  dialog.remove()
  await page.getByText('Open menu').click()
  await expect.element(page.getByText('Edit')).toBeVisible()
})
