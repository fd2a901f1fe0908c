import type { CompanionAward } from '../../contracts/companion/companion.ts'

/** Whether an award has led to a new form. */
export const hasEvolved = ({ previousForm, currentForm }: CompanionAward) => currentForm > previousForm
