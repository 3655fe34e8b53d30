/** One in-app notification: an element of the list, and the payload of the realtime event `notification`. */
export interface NotificationItem {
  id: number
  /** Realtime copies may name it `notification_type`. */
  type?: string
  notification_type?: string
  title: string
  body?: string | null
  created_date: string
  is_read: boolean
  /** How many unread events a grouped notification stands for. */
  unread_count?: number
  resource_type?: 'message' | 'schedule' | 'party' | 'trust' | 'report' | 'profile' | null
  resource_id?: number | string | null
  actor?: { nickname: string; avatar_url: string | null; profile_secure_id: string } | null
  target_profile_secure_id?: string
}

export interface NotificationList {
  notifications: NotificationItem[]
  total: number
  unread_count: number
}

/** Realtime event `mutual_match`. */
export interface MutualMatch {
  matched_user_id: number
  matched_user_secure_id: string
  matched_user_name: string
  matched_user_photo: string | null
  my_photo?: string | null
}

/** Realtime event `user_liked_you`. */
export interface UserLikedYou {
  is_mutual: boolean
  liker_id: number
  liker_profile_secure_id: string
  liker_name: string
  liker_photo: string | null
}
