import { expect, test } from 'vitest'
import {
  describeDomPath,
  describeFeedbackElement,
  feedbackElementText,
  findFeedbackTarget,
  findTranslationKeys,
} from './pageTexts.ts'

function show(html: string): (selector: string) => Element {
  document.body.innerHTML = html
  return (selector) => {
    const element = document.querySelector(selector)
    if (!element) throw new Error(`No ${selector}`)
    return element
  }
}

test('says where an element stands, by names where there are good ones', () => {
  const find = show('<nav><div></div><div><button data-testid="save-btn"></button></div><div></div></nav>')
  expect(describeDomPath(find('button'))).toBe('nav > div:nth-of-type(2) > button[data-testid=save-btn]')
  const named = show('<p data-testid="two words"></p>')
  expect(describeDomPath(named('p'))).toBe('p')
  const deep = show(`${'<div>'.repeat(10)}<b></b>`)
  expect(describeDomPath(deep('b')).split(' > ')).toHaveLength(8)
})

test('an icon means the control around it, and the picking controls mean nothing', () => {
  const find = show(`
    <button role="tab" aria-label=" Close   all "><svg><path /></svg></button>
    <div data-translation-feedback-ui><i title="Cancel"></i></div>
    <input placeholder="Search" value="my password">
  `)
  expect(findFeedbackTarget(find('path'))).toBe(find('button'))
  expect(describeFeedbackElement(find('button'))).toBe('button[role=tab][aria-label=Close all]')
  expect(findFeedbackTarget(find('i'))).toBeUndefined()
  expect(findFeedbackTarget(document.body)).toBeUndefined()
  expect(feedbackElementText(find('input'))).toBe('Search')
})

test('finds up to five keys of a text, in their order', () => {
  const texts = {
    a: { b: 'Save', list: ['Save'] },
    c: ' Save ',
    d: 'Saved',
    e: 'Save',
    f: 'Save',
    g: 'Save',
    h: 'Save',
  }
  expect(findTranslationKeys(texts, 'Save')).toEqual(['a.b', 'c', 'e', 'f', 'g'])
  expect(findTranslationKeys(texts, ' ')).toEqual([])
})
