export class Refusal extends Error {
  constructor(
    readonly msg: string,
    readonly code = -13,
  ) {
    super(msg)
  }
}
export function refuse(msg: string, code?: number): never {
  throw new Refusal(msg, code)
}
