/*
 * Groups the movements by kind; the keys become parts of clip file names.
 */
import { idle } from './idle.ts'
import { interact } from './interact.ts'

export const movements = { idle, interact }
