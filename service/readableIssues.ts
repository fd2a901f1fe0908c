import { z } from 'zod'

const { localeError } = z.locales.en()

const number = (value: number | bigint) => value.toLocaleString('en')

/** Readable messages for exceeded limits. The default is "Too big: expected string to have <=50000 characters". */
z.config({
  localeError(issue) {
    if (issue.code === 'too_big' && issue.origin === 'string') {
      return `This text can have at most ${number(issue.maximum)} characters.`
    }
    if (issue.code === 'too_small' && issue.origin === 'string') {
      if (issue.minimum === 1) return 'A text is missing here.'
      return `This text needs at least ${number(issue.minimum)} characters.`
    }
    if (issue.code === 'too_big' && issue.origin === 'array') {
      return `At most ${number(issue.maximum)} are possible at once.`
    }
    return localeError(issue)
  },
})
