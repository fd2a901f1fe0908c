import * as z from 'zod/mini'

/** Deeper values overflow the stack of what reads them. */
const mostLevels = 100

const isJson = (value: unknown, levels = mostLevels): boolean => {
  if (typeof value !== 'object' || value === null)
    return ['string', 'number', 'boolean', 'object'].includes(typeof value)
  return levels > 0 && Object.values(value).every((member) => isJson(member, levels - 1))
}

/** A value of any shape that JSON can express. */
export const jsonValue = z
  .unknown()
  .check(z.refine((value) => isJson(value), 'must be a JSON value of limited depth'))
