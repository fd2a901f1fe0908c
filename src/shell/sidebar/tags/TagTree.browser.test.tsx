import { QueryClient } from '@tanstack/react-query'
import { MemoryRouter } from 'react-router'
import { beforeAll, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../../ui/styles.css'
import { initTranslations } from '../../../texts/translations.ts'
import { fakeProcedures } from '../../../transport/testProcedures.ts'
import { providersOf } from '../../../transport/testProviders.tsx'
import { TagTree } from './TagTree.tsx'

beforeAll(() => initTranslations())

async function showTags(names: string[]) {
  const tags = names.map((name, sortOrder) => ({ id: name, path: name, name, icon: null, sortOrder }))
  const calls = fakeProcedures({ 'tag.tree': () => tags, 'tag.reorder': () => null })
  const Providers = providersOf(new QueryClient())
  await render(
    <Providers>
      <MemoryRouter>
        <TagTree />
      </MemoryRouter>
    </Providers>,
  )
  return calls
}

test('a tag that is moved among the found ones keeps its place among the hidden ones', async () => {
  const calls = await showTags(['beta', 'alpha', 'delta', 'epsilon', 'gamma'])
  await page.getByRole('button', { name: 'Search tags' }).click()
  await page.getByRole('textbox').fill('ta')
  await expect.element(page.getByRole('treeitem', { name: 'alpha' })).not.toBeInTheDocument()
  page.getByRole('treeitem', { name: 'delta' }).element().focus()
  await userEvent.keyboard('{Alt>}{ArrowUp}{/Alt}')

  const ids = ['delta', 'beta', 'alpha', 'epsilon', 'gamma']
  await expect.poll(() => calls).toContainEqual(['tag.reorder', { ids }])
})

test('the menu of a tag that was found stays open, and then all tags are back', async () => {
  await showTags(['alpha', 'beta', 'gamma', 'delta'])
  await page.getByRole('button', { name: 'Search tags' }).click()
  await page.getByRole('textbox').fill('gam')
  await page.getByRole('treeitem', { name: 'gamma' }).click({ button: 'right' })
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument()
  await new Promise((resolve) => setTimeout(resolve, 500))
  await expect.element(page.getByRole('menuitem', { name: 'Rename' })).toBeVisible()
  await expect.element(page.getByRole('treeitem', { name: 'alpha' })).not.toBeInTheDocument()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('treeitem', { name: 'alpha' })).toBeVisible()
})

test('of very many tags, only those are rendered at first that people can soon see', async () => {
  const names = Array.from({ length: 500 }, (_, index) => `tag ${index}`)
  await showTags(names)
  const rows = () => document.querySelectorAll('[role="treeitem"]')
  await expect.poll(() => rows().length).toBe(200)
  const scrollDown = () => {
    Array.from(rows()).at(-1)?.scrollIntoView()
    return rows().length
  }
  await expect.poll(scrollDown).toBe(names.length)
})

test('"End" goes to the last of very many tags', async () => {
  await showTags(Array.from({ length: 500 }, (_, index) => `tag ${index}`))
  page.getByRole('treeitem', { name: 'tag 0', exact: true }).element().focus()
  await userEvent.keyboard('{End}')
  expect(document.activeElement?.textContent).toContain('tag 499')
})
