/** Agents on this computer, which only the desktop application has. */
export const loadAgentRuns = () => import('../agents/runs/askLocalAgent.ts')
