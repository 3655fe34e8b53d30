/**
 * Does something and looks what is where that failed: neither a lost answer nor a refusal says that it wasn't done, be it
 * by an earlier try. Where nobody can tell, it fails as it did. What keeps a list takes `attempt` of its reading.
 */
export async function unlessDone<Reply>(
  send: () => Promise<Reply>,
  isDone: () => Promise<boolean>,
): Promise<Reply | undefined> {
  try {
    return await send()
  } catch (failure) {
    // It never left the device.
    if (Object(failure).isOffline || !(await isDone().catch(() => false))) throw failure
  }
}
