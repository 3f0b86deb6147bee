/** Whether a request went through; the request layer has reported one that didn't. */
export const accepted = (request: Promise<unknown>): Promise<boolean> =>
  request.then(
    () => true,
    () => false,
  )
