/** Whether text ends in a formula that is being typed. A "$" before a digit is a price. */
export const isInFormula = (textBefore: string): boolean =>
  /(?:^|[\s([{'"`])\$(?![\s\d$])[^$]*$/.test(textBefore)
