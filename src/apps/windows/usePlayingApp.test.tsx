import { act, render } from '@testing-library/react'
import { runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { appWindows } from './AppWindowStore.ts'
import { usePlayingApp } from './usePlayingApp.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const views = ['radio', 'timer'].map((appId) => ({ item: { key: appId, appId } }))
const Sign = observer(() => <p>{usePlayingApp(views) ?? 'none'}</p>)

const play = (key: string, playing: boolean) =>
  act(() => runInAction(() => appWindows.report(key, { playing, minimized: false, label: '' })))
const wait = (milliseconds: number) => act(() => void vi.advanceTimersByTime(milliseconds))

test('Apps that play take turns, and one that stops makes room at once', () => {
  const { container } = render(<Sign />)
  expect(container.textContent).toBe('none')
  play('radio', true)
  play('timer', true)
  expect(container.textContent).toBe('radio')
  wait(5000)
  expect(container.textContent).toBe('timer')
  play('timer', false)
  wait(20_000)
  expect(container.textContent).toBe('radio')
  play('radio', false)
  expect(container.textContent).toBe('none')
})
