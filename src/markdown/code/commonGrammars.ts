import { common } from 'lowlight'

/** In a module of their own, so that the rare languages do not travel with them. */
export const grammars = common
