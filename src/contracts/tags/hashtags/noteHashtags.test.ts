import { expect, test } from 'vitest'
import { rewriteHashtags, tagPathsOf } from './noteHashtags.ts'
import { writeHashtag } from './writeHashtag.ts'

test.each([
  [
    'emphasis around a tag',
    '**#bold** _and #italic_ ~~#gone~~ ***#both*** #snake_case_',
    ['bold', 'italic', 'gone', 'both', 'snake_case_'],
  ],
  ['headings', '# title\n## see #tag ##\n#start', ['tag', 'start']],
  ['quotes and lists', '>#quote\n> - #item\n>\n>   #more\n\n1. [ ] #todo', ['quote', 'item', 'more', 'todo']],
  ['tables', '|#a|x|\n|-|-|\n| #b\\|c |#d|\n\n#e|f', ['a', 'b|c', 'd', 'e|f']],
  ['code spans', '`#a` ``x ` #b`` \\`#c` `#open', ['open']],
  ['fenced code', '```js\n#a\n~~~\n#b\n````\n#c\n> ~~~\n> #d\n\n#e', ['c', 'e']],
  ['an unclosed fence', '#a\n\n```\n#b\n\n#c', ['a']],
  ['indented code', 'text\n    #a\n\n    #b\n\n- item\n\n    #c\n\n\t\t#d', ['a', 'c']],
  [
    'links',
    '[see #a](/x "#b") [![#c](y)](z) [x](http://y/(#d)) <http://x/ #e> http://y/#f [#g] [no #h] (x)',
    ['h]'],
  ],
  ['link definitions', '[top]: #a\n\n[^1]: #b', ['b']],
  ['elements', '<img alt="> #a" /><u>#b</u> <code>#c</code> <a href="x">see #d</a> 1 < 2 #e', ['b', 'e']],
  ['invisible blocks', '<!-- #a\n\n#b -->\n#c\n<pre>\n\n#d\n</pre>\n#e', ['c', 'e']],
  ['escapes', '\\#a #b\\_c #d\\#e #f\\\n#g\\&h', ['b_c', 'd', 'f', 'g&h']],
  [
    'what the editor writes beside emphasis',
    '#en&#x64;**next**&#x20;_#&#x69;_ #a<!--quenzo-unlinked-->@b',
    ['end', 'i', 'a@b'],
  ],
  [
    'what the editor writes in columns',
    '<column_group>\n  <column>\n    #a\n\n    #b\n  </column>\n</column_group>\n\n    #c',
    ['a', 'b'],
  ],
  [
    'formulas',
    '$\\frac{#1 + #2}$ #a \\$5 #b $5\n\n$$\n#c\n$$\n\n- $$$\n  #d\n  $$\n  $$$\n  #e\n\n|$1|#f|\n|-|-|\n|$2|#g|',
    ['a', 'b', 'e', 'f', 'g'],
  ],
  ['front matter', '---\ntitle: #a\n# b #c\n---\n#d\n\n---\nx: #e\n---', ['d', 'e']],
  ['prices', 'Camp $45 #club and bus $12 #b', ['club', 'b']],
  ['a path that is too long', `#${'a'.repeat(513)} #${'b'.repeat(512)}`, ['b'.repeat(512)]],
])('reads the tags of a note: %s', (_, markdown, paths) => {
  expect(tagPathsOf(markdown)).toEqual(paths)
})

test('a rewritten tag leaves every other character alone', () => {
  const markdown = '\uFEFF#work\r\n`#work` **#wor&#x6B;**, #work/plan. [#work](#work)\t#workshop 🎯 #work'
  const rewritten = rewriteHashtags(markdown, (path, written) => (path === 'work' ? '#job' : written))
  expect(rewritten).toBe('\uFEFF#job\r\n`#work` **#job**, #work/plan. [#work](#work)\t#workshop 🎯 #job')
})

test.each([
  'a_',
  '_a_/b',
  'a\\b',
  'R&amp',
  '`a`',
  '__init__',
  '__a__',
  '_',
  'a__b',
  '[a](b)',
  'a~~',
  '{x}|$y$',
  '100%',
  '标签_一',
])('a written tag named %s is read back', (path) => {
  expect(tagPathsOf(`_x_ ${writeHashtag(path)} y_ ~~ \` ]`)).toEqual([path])
})

// Quadratic parsing would take minutes, and block the service for everybody.
test.each(['<a "', '<!--', '` `` ', '$ $$ ', '---\na: b\n', '[a](', '![a](b "', '*_a ', '- ', '```\n'])(
  'a long text of nothing but %j is parsed at once',
  { timeout: 30_000 },
  (beginning) => {
    expect(tagPathsOf(`#a ${beginning.repeat(300_000 / beginning.length)}`)).toEqual(['a'])
  },
)
