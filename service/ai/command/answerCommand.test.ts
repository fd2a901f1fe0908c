import { expect, test } from 'vitest'
import { chosenTool } from './answerCommand.ts'
import { findPassage } from './findPassage.ts'
import { readJsonObjects } from './readJsonObjects.ts'

async function* inPieces(text: string, length = 3) {
  for (let at = 0; at < text.length; at += length) yield text.slice(at, at + length)
}

test.each([
  ['```json\n[{"line": 1},\n{"line": 2}]\n```', [{ line: 1 }, { line: 2 }]],
  ['{"passage": "a { \\"b\\" }"} and more', [{ passage: 'a { "b" }' }]],
  ['Here: {broken} {"line": 3}', [{ line: 3 }]],
  ['{\n"comment": "one\n\\"two\\""\n}', [{ comment: 'one\n"two"' }]],
  ['No comments.', []],
])('reads the objects in %s', async (text, objects) => {
  const found = []
  for await (const value of readJsonObjects(inPieces(text))) found.push(value)
  expect(found).toEqual(objects)
})

test.each([
  { passage: '**two** words', content: '**two** words' },
  { passage: 'two words', content: 'two words' },
  { passage: 'words that nobody wrote', content: 'Some **two** words.' },
])('a comment on "$passage" is about "$content"', async ({ passage, content }) => {
  const lines = [{ id: 'b', markdown: 'Some **two** words.' }]
  const comment = 'Which?'
  expect(await findPassage(lines, { line: 1, passage, comment })).toEqual({ blockId: 'b', content, comment })
  expect(await findPassage(lines, { line: 2, passage, comment })).toBeUndefined()
})

test.each([
  ['edit\n你好，世界', 'edit', '你好，世界'],
  ['**Comment**\n\n{"line": 1}', 'comment', '{"line": 1}'],
  ['你好。\nedit', 'generate', '你好。\nedit'],
  ['编辑', 'generate', '编辑'],
])('%j names its tool, and loses no word', async (answer, tool, text) => {
  for (const length of [1, 100]) {
    const chosen = await chosenTool(inPieces(answer, length))
    let rest = ''
    for await (const words of chosen.rest) rest += words
    expect([chosen.tool, rest.trim()]).toEqual([tool, text])
  }
})
