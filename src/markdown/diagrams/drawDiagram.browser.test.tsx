import { expect, onTestFinished, test } from 'vitest'
import '../../ui/styles.css'
import { drawDiagram } from './drawDiagram.ts'

test('a diagram is only drawn again when the theme colours change', async () => {
  const draw = () =>
    drawDiagram('flowchart LR\n A --> B', { theme: 'light', palette: 'light', place: document.body })
  const first = await draw()
  expect(await draw()).toBe(first)

  const { style } = document.documentElement
  style.setProperty('--foreground', '#123456')
  onTestFinished(() => void style.removeProperty('--foreground'))
  expect((await draw()).src).not.toBe(first.src)
})
