import { expect, test } from 'vitest'
import { escapeFigures, escapeUnfinished } from './escapeFigures.ts'

test.each([
  ['14.', '14\\.'],
  ['14. ', '14\\. '],
  ['1. ', '1. '],
  ['Milk\n-', 'Milk\n\\-'],
  ['- Milk', '- Milk'],
  ['3*9', '3\\*9'],
])('a text that ends with %j has begun no item yet', (typed, text) => {
  expect(escapeUnfinished(typed)).toBe(text)
})

test.each([
  ['1. 1.5 l milk\n2. eggs', '1. 1.5 l milk\n2. eggs'],
  ['1. one\n2. two\n\n1990. A good year', '1. one\n2. two\n\n1990\\. A good year'],
  ['3*4, see https://x.y/2023*2024', '3\\*4, see https://x.y/2023*2024'],
  ['3*4, see www.x.y/2023*2024', '3\\*4, see www.x.y/2023*2024'],
  ['U = 2*pi*r, **bold** and *soft*', 'U = 2\\*pi\\*r, **bold** and *soft*'],
  ['C:\\me\\.ssh and \\\\nas\\_a\\b.txt', 'C:\\\\me\\\\.ssh and \\\\\\\\nas\\\\\\_a\\\\b.txt'],
  ['C:\\Max M\\.ssh, D:\\*.txt', 'C:\\\\Max M\\\\.ssh, D:\\\\\\*.txt'],
  ['del .\\*.* in ..\\_x_\\y', 'del .\\\\\\*.* in ..\\\\\\_x\\_\\\\y'],
  ['x**2 + y**2, **bold**, **A**b', 'x\\*\\*2 + y\\*\\*2, **bold**, **A**b'],
  ['a/__init__.py, __bold__', 'a/\\_\\_init\\_\\_.py, __bold__'],
  ['src/**/*.ts and /*/', 'src/\\*\\*/\\*.ts and /\\*/'],
  ['K7\\#x \\d+\\.\\d \\"a\\"', 'K7\\\\#x \\d+\\\\.\\d \\\\"a\\\\"'],
  ['1986\\. \\#1 a\\_b www\\.x.y', '1986\\. \\#1 a\\_b www\\.x.y'],
  ['C:\\\\me \\*a\\* \\[b] `C:\\.a`', 'C:\\\\me \\*a\\* \\[b] `C:\\.a`'],
])('only figures and paths are escaped in %j', (pasted, text) => {
  expect(escapeFigures(pasted)).toBe(text)
})
