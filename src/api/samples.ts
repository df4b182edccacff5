export type SampleName = 'userInfoPage'
export const getJson = async (_name: string): Promise<unknown> => ({ code: 0, data: true })
