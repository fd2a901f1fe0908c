import { common } from 'lowlight'

/** A separate chunk, so that the rare languages are not downloaded with them. */
export const grammars = common
