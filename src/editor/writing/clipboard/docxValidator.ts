// Replaces the package `validator` in the build (see vite.config.ts). The word processor plugin calls one of its hundred
// checks, and the others can't be tree-shaken: they were an eighth of the editor's size.
import isURL from 'validator/es/lib/isURL.js'

export default { isURL }
