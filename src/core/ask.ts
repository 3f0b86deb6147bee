export interface Question {
  title: string
  text?: string
  yes: string
  no: string
  /** What a yes does can't be taken back. */
  isDanger?: boolean
}

let answerTo: ((question: Question) => Promise<boolean>) | undefined

/** The application says how a question is shown. */
export function answerQuestions(by: (question: Question) => Promise<boolean>): void {
  answerTo = by
}

/** Asks the user something that belongs to no screen; as long as nobody can be asked, it is a no. */
export const ask = async (question: Question) => (await answerTo?.(question)) ?? false
