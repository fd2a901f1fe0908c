/** Agents on people's computers, for those who have one. */
export const loadAgentRuns = () => import('../agents/runs/askAgent.ts')
