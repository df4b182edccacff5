import type { Done, Reply, Rows } from '@/api/request'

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

declare module '@/api/request' {
  interface Replies {
    carVideoPage: Rows<VideoEntry>
    carVideoQueryVideo: Done
    carVideoLikeVideo: Done
    labelDownListPublicDataCloud: Reply<{ records?: { id: number | string; name: string }[] } | null>
  }

  interface Requests {
    carVideoQueryVideo: Pick<VideoEntry, 'videoId'>
    carVideoLikeVideo: Pick<VideoEntry, 'videoId'>
    labelDownListPublicDataCloud: { id: string }
  }
}
