import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import type { ArtifactResource } from '../release/ArtifactResourceCache.ts'
import { RemoteViewRenderer } from './RemoteViewRenderer.tsx'
import { safeIconSvg } from './safeIconSvg.ts'

const view = (root: object, changes: object = {}) => ({
  uiVersion: '1.0.0',
  tokenVersion: '1.0.0',
  viewId: 'test-view',
  revision: 0,
  root,
  ...changes,
})

const icon = (body: string, viewBox = '0 0 2 2') => ({ kind: 'svg', viewBox, body, digest: '' }) as const

test.each([
  ['<path d="M0 0"/>', true],
  ['<defs><linearGradient id="a"><stop offset="0"/></linearGradient></defs><rect fill="url(#a)"/>', true],
  ['<rect autofocus=""/onfocus="alert(1)">', false],
  ['<rect onfocus="alert(1)"/>', false],
  ['<rect mask="url(https://example.org/a)"/>', false],
  ['<rect mask="\\75rl(https://example.org/a)"/>', false],
  ['<rect mask="image-set(https://example.org/a 1x)"/>', false],
  ['<rect style="fill:red"/>', false],
  ['<use id="a"/>', false],
  ['<text>a</text>', false],
  ['<path xmlns="http://www.w3.org/1999/xhtml"/>', false],
  ['</svg><svg>', false],
])('the icon %s is drawn: %s', (body, isSafe) => {
  expect(safeIconSvg(icon(body), 'a-') !== undefined).toBe(isSafe)
})

test('an icon needs a box with a size', () => {
  for (const box of ['0 0 2', '0 0 0 2', '0 0 a 2'])
    expect(safeIconSvg(icon('<g/>', box), '')).toBeUndefined()
})

test('two icons keep their own colours', async () => {
  const gradient = (color: string): ArtifactResource =>
    icon(`<linearGradient id="a"><stop stop-color="${color}"/></linearGradient><rect fill="url(#a)"/>`)
  const icons: Record<string, ArtifactResource> = {
    'icon.custom.red': gradient('red'),
    'icon.custom.blue': gradient('blue'),
  }
  const nodes = ['red', 'blue'].map((name) => ({
    id: `icon-${name}`,
    type: 'icon',
    icon: `custom:${name}`,
    decorative: false,
    label: name,
  }))
  const root = { id: 'the-root', type: 'inline', children: nodes }
  await render(<RemoteViewRenderer snapshot={view(root)} resolveResource={(id) => icons[id]} />)
  for (const name of ['red', 'blue']) {
    const svg = page.getByRole('img', { name }).element()
    const fill = svg.querySelector('rect')?.getAttribute('fill')?.slice('url(#'.length, -1)
    expect(
      document
        .getElementById(fill ?? '')
        ?.querySelector('stop')
        ?.getAttribute('stop-color'),
    ).toBe(name)
  }
})

const field = { label: 'Name', value: 'runner', onChange: 'name-change' }

test('the App hears what the user does, and fields keep what was typed', async () => {
  const onEvent = vi.fn()
  const page1 = (revision: number, value: string) => {
    const children = [
      { ...field, id: 'the-name', type: 'text-field', value },
      { ...field, id: 'the-note', type: 'markdown-editor', label: 'Note', value },
      { id: 'the-check', type: 'checkbox', label: 'Sown', checked: false, onChange: 'sown-change' },
      { id: 'the-button', type: 'button', label: 'Save', onPress: 'save-bean' },
      { id: 'busy-button', type: 'button', label: 'Wait', onPress: 'save-bean', loading: true },
    ]
    const snapshot = view({ id: 'the-root', type: 'stack', children }, { revision })
    return <RemoteViewRenderer snapshot={snapshot} onEvent={onEvent} />
  }
  const { rerender } = await render(page1(0, 'runner'))
  await page.getByRole('textbox', { name: 'Name' }).fill('x'.repeat(5000))
  await page.getByRole('checkbox', { name: 'Sown' }).click()
  await page.getByRole('button', { name: 'Save' }).click()
  const head = { viewId: 'test-view', revision: 0 }
  expect(onEvent.mock.calls.map(([event]) => event)).toEqual([
    { ...head, nodeId: 'the-name', eventId: 'name-change', name: 'change', value: 'x'.repeat(4000) },
    { ...head, nodeId: 'the-check', eventId: 'sown-change', name: 'change', value: true },
    { ...head, nodeId: 'the-button', eventId: 'save-bean', name: 'press' },
  ])
  await expect.element(page.getByRole('button', { name: 'Wait' })).toBeDisabled()

  await rerender(page1(1, 'broad'))
  await expect.element(page.getByRole('textbox', { name: 'Note' })).toHaveValue('broad')
  await expect.element(page.getByRole('textbox', { name: 'Name' })).toHaveValue('x'.repeat(4000))
})

test('Enter in a field presses the main button that is alone with it in a row', async () => {
  const onEvent = vi.fn()
  const row = (name: string, variant?: string, ...others: object[]) => ({
    id: `${name}-row`,
    type: 'inline',
    children: [
      { ...field, id: `${name}-field`, type: 'text-field', label: name, value: '', required: true },
      { id: `${name}-button`, type: 'button', label: `Press ${name}`, onPress: `press-${name}`, variant },
      ...others,
    ],
  })
  const children = [
    row('beans'),
    row('lentils', 'primary'),
    row('peas', undefined, { id: 'the-badge', type: 'badge', text: 'New' }),
    row('weeds', 'danger'),
    row('herbs', 'secondary'),
    row('leaves', 'ghost'),
  ]
  const root = { id: 'the-root', type: 'stack', children }
  await render(<RemoteViewRenderer snapshot={view(root)} onEvent={onEvent} />)
  for (const name of ['leaves', 'herbs', 'weeds', 'peas', 'lentils', 'beans']) {
    await page.getByRole('textbox', { name }).click()
    await userEvent.keyboard('{Enter}')
  }
  // Enter also ends a word of an input method.
  const composing = { key: 'Enter', isComposing: true, bubbles: true }
  page
    .getByRole('textbox', { name: 'beans' })
    .element()
    .dispatchEvent(new KeyboardEvent('keydown', composing))
  expect(onEvent.mock.calls.map(([{ eventId }]) => eventId)).toEqual(['press-lentils', 'press-beans'])
})

test('what people type after Enter goes on in the new field, however late the App sends it', async () => {
  const onEvent = vi.fn()
  const row = (revision: number) => {
    const children = [
      { ...field, id: `new-bean-${revision}`, type: 'text-field', value: '' },
      { id: 'add-button', type: 'button', label: 'Add', onPress: 'add-bean' },
    ]
    const snapshot = view({ id: 'the-root', type: 'inline', children }, { revision })
    return <RemoteViewRenderer snapshot={snapshot} onEvent={onEvent} />
  }
  const { rerender } = await render(row(0))
  await page.getByRole('textbox', { name: 'Name' }).click()
  await userEvent.keyboard('runner{Enter}bro')
  await rerender(row(1))
  const latest = { nodeId: 'new-bean-1', name: 'change', value: 'bro' }
  expect(onEvent).toHaveBeenLastCalledWith(expect.objectContaining(latest))
  await userEvent.keyboard('ad')
  await expect.element(page.getByRole('textbox', { name: 'Name' })).toHaveValue('broad')
})

test('nothing of an invalid page is drawn', async () => {
  const root = { id: 'the-text', type: 'text', text: 'Beans' }
  await render(<RemoteViewRenderer snapshot={view(root, { uiVersion: '2.0.0' })} />)
  await expect.element(page.getByRole('alert')).toHaveTextContent('This App view is unavailable.')
  expect(page.getByText('Beans').query()).toBeNull()
})
