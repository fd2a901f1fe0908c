import { expect, test, vi } from 'vitest'
import { getCapturedLogs, installConsoleCapture } from './consoleCapture.ts'

test('records the last hundred messages, truncated, and still prints them', () => {
  const write = vi.spyOn(console, 'log').mockImplementation(() => {})
  installConsoleCapture()
  const loop: Record<string, unknown> = {}
  loop.self = loop

  for (let line = 0; line < 150; line += 1) console.log('line', line, { line })
  console.log('x'.repeat(5000))
  console.log(loop)

  const messages = getCapturedLogs().map((entry) => entry.message)
  expect(messages).toHaveLength(100)
  expect(messages[0]).toBe('line 52 {"line":52}')
  expect(messages[98]).toHaveLength(2000)
  expect(messages[99]).toBe('[object Object]')
  expect(write).toHaveBeenCalledTimes(152)
})
