import { expect, test, vi } from 'vitest'
import './copyPassage.ts'

test('copying all of a page copies none of its code', () => {
  document.body.innerHTML = `<div class="markdown-body"><p>Plant</p></div><script type="json">run()</script>`
  window.getSelection()?.selectAllChildren(document.body)
  const setData = vi.fn()
  document.dispatchEvent(Object.assign(new Event('copy'), { clipboardData: { setData } }))
  expect(setData).toHaveBeenCalledWith('text/html', expect.stringMatching(/Plant(?!.*run)/))
})

test('copied code and charts keep their language', () => {
  document.body.innerHTML = `<div class="markdown-body">
    <div class="code-text" data-language="js"><code><span>a()</span></code></div>
    <div class="chart" data-language="echarts" aria-label="{}"></div>
  </div>`
  window.getSelection()?.selectAllChildren(document.body)
  const copied = new Map<string, string>()
  const clipboardData = { setData: (type: string, data: string) => copied.set(type, data) }
  document.dispatchEvent(Object.assign(new Event('copy'), { clipboardData }))
  expect(copied.get('text/html')).toContain('<pre><code class="language-js">a()</code></pre>')
  expect(copied.get('text/html')).toContain('<pre><code class="language-echarts">{}</code></pre>')
})

test.each([
  ['at a tag', [0, 2], 'Plant #garden today '],
  ['by the user, into two passages', [0, 4], 'Plant \n  later'],
])('copies a selection that is divided %s', (_, selected, text) => {
  document.body.innerHTML = `<div class="markdown-body">
    <p>Plant <a class="note-tag" href="/tag">#garden</a> today <b>or</b>&nbsp; later</p>
  </div>`
  let ranges = selected.map((index) => {
    const range = document.createRange()
    range.selectNodeContents(document.querySelector('p')?.childNodes[index] ?? document)
    return range
  })
  vi.stubGlobal('getSelection', () => ({
    isCollapsed: false,
    get rangeCount() {
      return ranges.length
    },
    getRangeAt: (index: number) => ranges[index],
    removeAllRanges: () => {
      ranges = []
    },
    addRange: (range: Range) => ranges.push(range),
    toString: () => ranges.join(''),
  }))
  const copied = new Map<string, string>()
  const clipboardData = { setData: (type: string, data: string) => copied.set(type, data) }
  document.dispatchEvent(Object.assign(new Event('copy'), { clipboardData }))
  expect(copied.get('text/plain')).toBe(text)
  const page = document.createElement('div')
  page.innerHTML = copied.get('text/html') ?? ''
  expect(page.textContent?.replaceAll('\u00A0', ' ')).toBe(text.replace('\n', ''))
})
