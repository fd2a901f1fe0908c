import { createHash } from 'node:crypto'

const hash = (texts: readonly (string | number)[]) =>
  createHash('sha256').update(JSON.stringify(texts)).digest('hex')

/** Deterministic ids, so that a resumed import creates no duplicates. */
export const idFrom = (...texts: readonly (string | number)[]): string =>
  hash(texts).replace(/^(.{8})(.{4}).(.{3}).(.{3})(.{12}).*$/, '$1-$2-8$3-a$4-$5')

/** Identifies a file's content across archives. */
export const originOf = (...texts: readonly (string | number)[]): string => hash(texts).slice(0, 40)

/** Of a note that came without its damaged files. With an origin of its own, it doesn't keep the whole one from coming. */
export const incompleteOriginOf = (origin: string): string => originOf(origin, 'incomplete')
