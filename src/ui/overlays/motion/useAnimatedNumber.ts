import { type RefCallback, useCallback, useState } from 'react'
import { AnimatedNumber, type Look } from './AnimatedNumber.ts'

export const useAnimatedNumber = (start = 0) => useState(() => new AnimatedNumber(start))[0]

/** For the `ref` of an element that moves with the number. Give a constant function as its look. */
export const useFollower = (number: AnimatedNumber, look: Look): RefCallback<HTMLElement> =>
  useCallback((element) => (element ? number.follow(element, look) : undefined), [number, look])
