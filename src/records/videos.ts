/** A training video, and whether the user likes it. */
export interface VideoEntry {
  videoId: number | string
  /** "1": the user likes it. */
  likeStatus: string | number
  video: {
    videoUrl?: string
    coverImage?: string
    createUser?: string
    queryNum?: number | string
    likesNum?: number | string
  }
}
