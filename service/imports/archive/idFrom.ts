import { createHash } from 'node:crypto'

const hash = (texts: readonly (string | number)[]) =>
  createHash('sha256').update(JSON.stringify(texts)).digest('hex')

/** The same id for the same texts, so that an import that goes on after a restart writes nothing twice. */
export const idFrom = (...texts: readonly (string | number)[]): string =>
  hash(texts).replace(/^(.{8})(.{4}).(.{3}).(.{3})(.{12}).*$/, '$1-$2-8$3-a$4-$5')

/** What tells a file of one archive from all others. */
export const originOf = (...texts: readonly (string | number)[]): string => hash(texts).slice(0, 40)
