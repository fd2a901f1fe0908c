import { awaitRuntimeActivation } from '../../../apps/runtime/awaitRuntimeActivation.ts'

/** Waits until an App is ready. Rejects with a code, which is all that its developer is shown. */
export async function awaitDevActivation(...activation: Parameters<typeof awaitRuntimeActivation>) {
  try {
    await awaitRuntimeActivation(...activation)
  } catch (error) {
    const isCode = error instanceof Error && /^[A-Z][A-Z\d_]{2,80}$/.test(error.message)
    throw isCode ? error : new Error('ACTIVATION_FAILED')
  }
}
