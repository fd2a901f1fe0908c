/**
 * Whether a text between two "$" is a formula. Spaces beside them, or a digit or capital letter behind, show two prices or
 * variables, as in "$45 and $12".
 */
export const isFormula = (source: string, next = ''): boolean =>
  source.startsWith('$$') || (!/^\$\s|\s\$$/.test(source) && !/[\dA-Z]/.test(next))
