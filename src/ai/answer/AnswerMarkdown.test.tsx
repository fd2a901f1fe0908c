import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { AnswerMarkdown } from './AnswerMarkdown.tsx'

function draw(text: string, isStreaming = false): HTMLElement {
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
  const page = document.createElement('div')
  flushSync(() => createRoot(page).render(<AnswerMarkdown text={text} isStreaming={isStreaming} />))
  return page
}

const secret = 'https://evil.example/?note=secret'

test.each([
  ['a picture', `![](${secret})`],
  ['a picture in HTML', `<img src="${secret}" onerror="alert(1)">`],
  ['a film', `<video src="${secret}" poster="${secret}" autoplay></video>`],
  ['a frame', `<iframe src="${secret}"></iframe>`],
  ['a style', `<p style="background: url(${secret})">text</p>`],
  ['a script', '[open](javascript:alert(1)) <script>alert(1)</script>'],
])('%s of a foreign text loads nothing and runs nothing', (_, text) => {
  for (const isStreaming of [true, false]) {
    const page = draw(text, isStreaming)
    expect(page.querySelectorAll('img, video, iframe, script')).toHaveLength(0)
    expect(page.innerHTML).not.toMatch(/onerror|javascript:|url\(/)
  }
})

test.each([
  ['a mind map', '```mindmap\n# Map\n```', `\`\`\`mindmap\n# Map\n- ![](${secret})\n\`\`\``],
  ['a chart', '```echarts\n{}\n```', `\`\`\`echarts\n{"symbol":"im\\u0061ge://${secret}"}\n\`\`\``],
])('%s with pictures shows as its source', (_, harmless, hostile) => {
  const isSource = (text: string) => draw(text).querySelector('button') !== null
  expect([harmless, hostile].map(isSource)).toEqual([false, true])
})

test('check marks disappear from words, and stay in code and in tables, where they mean yes', () => {
  const page = draw('Done ✅ with `✅`\n\n| a | b |\n|---|---|\n| `🎉` | ✅ |')
  expect(page.querySelector('p')?.textContent).toBe('Done  with ✅')
  expect(page.querySelector('td code')?.textContent).toBe('🎉')
  expect(page.querySelector('td + td')?.innerHTML).toContain('✅')
})

test.each([
  [
    'Run `git <a>` or git add <file>, Dear <name>, press <Enter>',
    'Run git <a> or git add <file>, Dear <name>, press <Enter>',
  ],
  [
    'A <script> or <select> in a sentence, and H<sub>2</sub>O',
    'A <script> or <select> in a sentence, and H2O',
  ],
  [
    'Put it between <script> and </script>, below `<title>` or <title>a</title>',
    'Put it between <script> and </script>, below <title> or <title>a</title>',
  ],
  ['<details>\n<summary>More</summary>\n\ntext\n\n</details>', 'Moretext'],
])('words in angle brackets stay: %j', (text, shown) => {
  expect(draw(text).textContent).toBe(shown)
})

test('code with brackets is no definition of a link', () => {
  const page = draw('Use `a` of list[0].\n\n```ts\ninterface A {\n  [name: string]: number\n}\n```')
  expect(page.querySelectorAll('pre')).toHaveLength(1)
  expect(draw('See [a][b].\n\nMore.\n\n[b]: https://c.d').querySelector('a')?.href).toBe('https://c.d/')
})
