import { QueryClient } from '@tanstack/react-query'
import { MemoryRouter } from 'react-router'
import { beforeAll, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../../ui/styles.css'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { registerHostSidebarItem } from '../../../stores/frame/hostSidebarItems.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { initTranslations } from '../../../texts/translations.ts'
import { fakeProcedures } from '../../../transport/testProcedures.ts'
import { providersOf } from '../../../transport/testProviders.tsx'
import { SidebarList } from './SidebarList.tsx'

const offered = ['quenzo', 'notes', 'analytics', 'trash']

beforeAll(async () => {
  RootStore.Get(BaseStore).hasScreen = ({ title }) => offered.includes(title)
  await initTranslations()
})

const Providers = providersOf(new QueryClient())

/** A page without notes, so that nothing waits for them. */
const openSidebar = () =>
  render(
    <Providers>
      <MemoryRouter initialEntries={['/settings']}>
        <SidebarList />
      </MemoryRouter>
    </Providers>,
  )

test('people put the entries in order, by their handles and by the arrow keys', async () => {
  let layout = { order: ['host:trash', 'host:quenzo', 'host:notes', 'host:analytics'], collapsed: [] }
  fakeProcedures({
    'appContribution.list': () => [],
    'appContribution.preference': () => layout,
    'appContribution.setPreference': (input: typeof layout) => {
      layout = input
    },
  })
  await openSidebar()
  const names = () =>
    page
      .getByRole('link')
      .elements()
      .map((link) => link.textContent)
  const handle = (name: string) => page.getByRole('button', { name: `${name} · Drag to reorder` })

  await expect.poll(names).toEqual(['Recycle Bin', 'Quenz', 'Notes', 'Statistics'])
  // The code for dragging loads at the first touch of a handle, so the first drag may do nothing.
  const dragUp = async () => {
    if (names()[0] !== 'Notes')
      await userEvent.dragAndDrop(handle('Notes'), handle('Recycle Bin'), { steps: 10 })
    return names()
  }
  await expect.poll(dragUp, { interval: 500 }).toEqual(['Notes', 'Recycle Bin', 'Quenz', 'Statistics'])

  handle('Notes').element().focus()
  await userEvent.keyboard('{ArrowDown}{ArrowDown}')
  expect(names()).toEqual(['Recycle Bin', 'Quenz', 'Notes', 'Statistics'])
  await expect.element(handle('Notes')).toHaveFocus()
  await expect.element(page.getByRole('status')).toHaveTextContent('Notes: 3 of 4')
  await expect.poll(() => layout.order).toEqual(['host:trash', 'host:quenzo', 'host:notes', 'host:analytics'])
})

test('an App that is being developed has an entry until its newest registration ends', async () => {
  fakeProcedures({})
  await openSidebar()
  const open = vi.fn()
  const app = { key: 'app:a:1', appId: 'a', icon: 'tabler:tool', active: false, ready: true, open }
  const endFirst = registerHostSidebarItem({ ...app, title: 'Draft' })
  const end = registerHostSidebarItem({ ...app, title: 'My App' })
  endFirst()

  const entry = page.getByRole('button', { name: 'My App', exact: true })
  await entry.click()
  expect(open).toHaveBeenCalledOnce()
  end()
  await expect.element(entry).not.toBeInTheDocument()
})
