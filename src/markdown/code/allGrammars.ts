import { all } from 'lowlight'

export const grammars = all
