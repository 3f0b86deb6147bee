/** A failure that the client itself finds; its message is a text or a message key. */
export class ApplicationError extends Error {
  override readonly name = 'ApplicationError'
  readonly payload: unknown

  constructor(message: string, payload?: unknown) {
    super(message)
    this.payload = payload
  }
}

/** Wraps a function so that its failure is also written to the console, and raised unchanged. */
export function logged<A extends unknown[], T>(
  work: (...args: A) => T | Promise<T>,
): (...args: A) => Promise<T> {
  return async (...args) => {
    try {
      return await work(...args)
    } catch (error) {
      console.warn(error)
      throw error
    }
  }
}
