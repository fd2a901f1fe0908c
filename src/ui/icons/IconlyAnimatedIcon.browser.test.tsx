import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import './icons.css'
import { Icon } from './Icon.tsx'
import { IconlyAnimatedIcon } from './IconlyAnimatedIcon.tsx'

// With other tabs open the browser may never be idle, and each icon would wait for ten seconds.
beforeAll(() => void vi.stubGlobal('requestIdleCallback', (run: () => void) => setTimeout(run)))
afterAll(() => void vi.unstubAllGlobals())

const icon = () => document.querySelector<HTMLElement>('.iconly-icon')
const state = () => icon()?.dataset.iconlyAnimationState
const rested = () => expect.poll(state).toBe('resting')

/** Returns a live list of the icon's state changes. */
function watchStates() {
  const states: (string | undefined)[] = []
  const observer = new MutationObserver(() => states.push(state()))
  observer.observe(document.body, { subtree: true, attributeFilter: ['data-iconly-animation-state'] })
  return states
}

test('an icon plays once when its button is clicked', async () => {
  await render(
    <button type="button">
      <Icon icon="tabler:trash" /> Delete
    </button>,
  )
  await rested()
  const states = watchStates()
  await page.getByRole('button').click()
  await expect.poll(() => states).toEqual(['playing', 'resting'])
})

test('a click before the animation has loaded still plays it', async () => {
  const states = watchStates()
  await render(
    <button type="button">
      <Icon icon="tabler:search" /> Find
    </button>,
  )
  document.querySelector('button')?.click()
  await expect.poll(() => states).toContain('playing')
})

test.each([
  { name: 'disabled', props: { disabled: true } },
  { name: 'busy', props: { 'aria-disabled': true } },
  { name: 'loading', props: { 'data-loading': true } },
])('the icon of a $name button does not play', async ({ props }) => {
  await render(
    <button type="button" {...props}>
      <Icon icon="tabler:trash" animationTrigger="hover" /> Delete
    </button>,
  )
  await rested()
  const states = watchStates()
  document.querySelector('button')?.dispatchEvent(new MouseEvent('mouseenter'))
  await new Promise((done) => setTimeout(done, 100))
  expect(states).toEqual([])
})

test('an icon with a click handler plays and calls it', async () => {
  let presses = 0
  await render(<Icon icon="tabler:trash" onClick={() => presses++} />)
  await rested()
  const states = watchStates()
  icon()?.click()
  await expect.poll(() => states).toContain('playing')
  expect(presses).toBe(1)
})

test('a new play signal plays, the same one does not', async () => {
  const signal = (playSignal: number) => <IconlyAnimatedIcon name="actions/copy" playSignal={playSignal} />
  const { rerender } = await render(signal(0))
  await rested()
  const states = watchStates()
  await rerender(signal(1))
  await rerender(signal(1))
  await expect.poll(() => states).toEqual(['playing', 'resting'])
})

test('icons stop playing when animations are disabled in another window', async () => {
  await render(
    <button type="button">
      <Icon icon="tabler:trash" /> Delete
    </button>,
  )
  await rested()
  const states = watchStates()
  localStorage.setItem('quenzo:icon-animations', 'off')
  window.dispatchEvent(new StorageEvent('storage', { key: 'quenzo:icon-animations' }))
  await expect.poll(() => states).toEqual(['loading', 'resting'])
  await page.getByRole('button').click()
  await new Promise((done) => setTimeout(done, 100))
  localStorage.removeItem('quenzo:icon-animations')
  expect(states).not.toContain('playing')
})

test('a missing animation leaves the fallback', async () => {
  await render(<IconlyAnimatedIcon name="actions/unheard-of" fallback={<b>still</b>} />)
  await expect.poll(state).toBe('error')
  await expect.element(page.getByText('still')).toBeVisible()
})
