import { type MouseEvent, type ReactNode, useState } from 'react'
import { beforeAll, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { AsyncButton } from '../controls/buttons/Button.tsx'
import { guardDoubleClicks } from './guardDoubleClicks.ts'

beforeAll(() => guardDoubleClicks())

const button = (text: string, about?: string) => (
  <button type="button" data-about={about}>
    {text}
  </button>
)

const card = <article>Note</article>

/** Shows something else from the first click on, and lists what was pressed. */
function Place({ before, after }: { before: ReactNode; after: ReactNode }) {
  const [presses, setPresses] = useState<string[]>([])
  const add = ({ type, target }: MouseEvent) =>
    setPresses((now) => [...now, `${type} ${target instanceof Element && target.textContent}`])
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: it only listens
    <div onClick={add} onDoubleClick={add}>
      {presses.length === 0 ? before : after}
      <output>{presses.join(', ')}</output>
    </div>
  )
}

test.each<[string, ReactNode, ReactNode, string]>([
  ['another button', button('Continue'), <p key="new">{button('Continue')}</p>, 'click Continue'],
  ['a card behind the button', button('Pin'), card, 'click Pin'],
  ['the button with another name', button('Send'), button('Stop'), 'click Send'],
  ['the button about another note', button('Archive', 'one'), button('Archive', 'two'), 'click Archive'],
  [
    'the next step of a tour',
    <article key="layer" data-about="first">
      First
    </article>,
    <article key="layer" data-about="second">
      Second
    </article>,
    'click First',
  ],
  [
    'the button that counts',
    button('Next 1'),
    button('Next 2'),
    'click Next 1, click Next 2, dblclick Next 2',
  ],
  [
    'the same button, which has done its work',
    <AsyncButton key="save">Save</AsyncButton>,
    <AsyncButton key="save">Save</AsyncButton>,
    'click Save',
  ],
  [
    'the same button, which has opened a menu',
    <button key="more" type="button" aria-expanded={false}>
      More
    </button>,
    <button key="more" type="button" aria-expanded>
      More
    </button>,
    'click More',
  ],
  ['the same card', card, card, 'click Note, click Note, dblclick Note'],
])('what a double click presses if it then finds %s', async (_name, before, after, presses) => {
  const { container } = await render(<Place before={before} after={after} />)
  await userEvent.dblClick(container.querySelector('button, article') ?? container)
  await expect.poll(() => container.querySelector('output')?.textContent).toBe(presses)
})

test('a key that is pressed again reaches no button about the next note before somebody can have read it', async () => {
  const { container } = await render(
    <Place before={button('Archive', 'one')} after={button('Archive', 'two')} />,
  )
  container.querySelector('button')?.focus()
  await userEvent.keyboard('{Enter}{Enter}')
  const presses = () => container.querySelector('output')?.textContent
  await pause(250)
  await userEvent.keyboard('{Enter}')
  expect(presses()).toBe('click Archive')
  await pause(350)
  await userEvent.keyboard('{Enter}')
  await expect.poll(presses).toBe('click Archive, click Archive')
})

test('a double click selects no word in a text that its first click has opened', async () => {
  const { container } = await render(
    <Place before={<article>Harbour</article>} after={<textarea defaultValue="Harbour" />} />,
  )
  await userEvent.dblClick(container.querySelector('article') ?? container)
  await expect.element(page.getByRole('textbox')).toBeVisible()
  await expect.element(page.getByRole('textbox')).not.toHaveFocus()
  await userEvent.dblClick(page.getByRole('textbox'))
  await expect.element(page.getByRole('textbox')).toHaveFocus()
})

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Phones report each tap as a first click. */
const tapOn = (container: Element) => {
  const { x = 0, y = 0 } = container.querySelector('button')?.getBoundingClientRect() ?? {}
  return new PointerEvent('click', { bubbles: true, detail: 1, clientX: x + 5, clientY: y + 5 })
}

test('a tap that nobody has aimed at what it finds presses nothing', async () => {
  const { container } = await render(<Place before={button('Send')} after={button('Stop')} />)
  const press = (tap: Event) => container.querySelector('button')?.dispatchEvent(tap)
  press(new PointerEvent('pointerdown', { bubbles: true, pointerType: 'touch' }))
  let early: Event | undefined
  const answerSlowly = () => {
    const start = performance.now()
    while (performance.now() - start < 600);
    early = tapOn(container)
  }
  window.addEventListener('click', answerSlowly, { once: true })
  press(tapOn(container))
  await expect.element(page.getByText('Stop', { exact: true })).toBeVisible()
  await pause(100)
  if (early) press(early)
  await pause(300)
  press(tapOn(container))
  expect(container.querySelector('output')?.textContent).toBe('click Send')
  await pause(600)
  press(tapOn(container))
  await expect.poll(() => container.querySelector('output')?.textContent).toBe('click Send, click Stop')
})
