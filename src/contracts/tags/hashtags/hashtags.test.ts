import { expect, test } from 'vitest'
import { extractHashtags } from './hashtags.ts'

test.each([
  ['#work/plan and #idea, #not-a-tag.', ['#work/plan', '#idea', '#not-a-tag']],
  ['mail#tag 中文#标签', []],
  ['一个 #标签。下一句', ['#标签']],
  ['<a href="#top" title="see #top">up</a>', []],
  ['<b>#bold</b> 1 < 2 #after', ['#bold', '#after']],
  ['#a//b #c/ ##d # e', ['#a', '#c']],
  ['#كتاب، #خبر؟ #काम। #စာ။ #βιβλίο\u037E #ስራ፣ሌላ', ['#كتاب', '#خبر', '#काम', '#စာ', '#βιβλίο', '#ስራ']],
  ['#more… #工作——计划 “see #quote” 「 #タグ」', ['#more', '#工作——计划', '#quote', '#タグ']],
  ['#《三体》，#【重要】 #项目（2024） #标签（见 下文）', ['#《三体》', '#项目（2024）', '#标签']],
  ['#п’ятниця ‘ #l’été’ 「 #」も #צה״ל #खानों\u200Cका', ['#п’ятниця', '#l’été', '#צה״ל', '#खानों\u200Cका']],
  ['#’90s #‘Iolani #《三体：死神 #“Hello you” #…', ['#’90s', '#‘Iolani', '#《三体', '#“Hello']],
  [
    '#【《三体》】 #项目（《三体》）） #»Faust« #„Faust“ #”a”。',
    ['#【《三体》】', '#项目（《三体》）', '#»Faust«', '#„Faust“', '#”a”'],
  ],
  ['\u200B#a\u2060#b\u00A0#c', ['#a', '#b', '#c']],
])('finds the hashtags of %j', (text, hashtags) => {
  expect(extractHashtags(text)).toEqual(hashtags)
})

test('a megabyte of unclosed tags takes no longer than other text', { timeout: 30_000 }, () => {
  expect(extractHashtags(`#a ${'<'.repeat(1_000_000)}`)).toEqual(['#a'])
})
