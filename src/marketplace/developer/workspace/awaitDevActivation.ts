import { awaitRuntimeActivation } from '../../../apps/runtime/awaitRuntimeActivation.ts'

/** Waits until an App is ready. Always rejects with an error code, as the developer sees nothing else. */
export async function awaitDevActivation(...activation: Parameters<typeof awaitRuntimeActivation>) {
  try {
    await awaitRuntimeActivation(...activation)
  } catch (error) {
    const isCode = error instanceof Error && /^[A-Z][A-Z\d_]{2,80}$/.test(error.message)
    throw isCode ? error : new Error('ACTIVATION_FAILED')
  }
}
