/** Body of POST `/api/roses`. */
export interface RoseSendRequest {
  recipient_profile_secure_id: string
  quantity: number
  /** 0 to 100, on top of the roses. */
  tip_coins: number
}
