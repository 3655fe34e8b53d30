/*
 * Gives the Vietnamese wording for every text of the page and the game, under the keys that the
 * English object defines. It takes only the type from there, so no English text is used as a
 * fallback within it. Since the keys match one to one, a caller can look up a text by key without
 * knowing the language.
 */
import type { UiKey } from './ui-en.ts'

/**
 * The annotation rejects both a missing key and one that English doesn't have. Tags must be the
 * same as in English, though they may move with the sentence: `briefTitle` sets its `<em>` around
 * Nửa Đêm, where English has it around Villa. Attributes count as part of a tag, so `class="a"` in
 * `howStep1` and the style in `accuseAChosen` have to be copied exactly. `{name}` in
 * `verdictEscapedDesc` is a placeholder and must not be translated. Times are written on the
 * 24-hour clock and have to agree with the case: death falls between 23:30 and 23:45, after the
 * appointment in clue A3 and before the scream at 23:50.
 */
export const uiVi: Record<UiKey, string> = {
  back: '◄ Trò chơi',

  splashTagline: 'Bộ đôi thám tử',
  metaPlayers: 'Người chơi',
  metaDuration: 'Thời gian',
  metaDifficulty: 'Độ khó',
  splashStart: 'Bắt đầu điều tra ▶',
  splashCase: 'VỤ ÁN #001 · BIỆT THỰ NỬA ĐÊM',

  howTitle: 'Cách chơi',
  howRules: '◆ Luật chơi ◆',
  howStep1:
    'Một người là <b class="a">Thám tử A</b>, Pháp y. Người kia là <b class="b">Thám tử B</b>, Thẩm vấn. Mỗi người chỉ thấy <b>sáu manh mối riêng</b>.',
  howStep2:
    '<b>Ghim nghi ngờ của bạn</b> trong lúc người kia nhìn đi chỗ khác. Đồng đội không thấy được manh mối nào khiến bạn ghim.',
  howStep3:
    'Khi cả hai đã xong, hãy <b>trao đổi trong 20 phút</b>, ngồi cạnh nhau hoặc qua cuộc gọi, và ghép những gì mình biết. Không manh mối đơn lẻ nào đủ để kết tội.',
  howStep4:
    'Cả hai phải <b>buộc tội cùng một nghi phạm</b>. Nếu bất đồng, hãy bàn tiếp. Nếu sai, hung thủ thoát <b>mãi mãi</b>.',
  howOpen: 'Mở hồ sơ vụ án ▶',

  briefClassified: 'TUYỆT MẬT · #001',
  briefFileLabel: 'Hồ sơ vụ án',
  briefTitle: 'Biệt thự <em>Nửa Đêm</em>',
  victimName: 'Ông Phú',
  victimRole: '71 tuổi · Chủ chín khách sạn',
  victimCod: 'Bị đầu độc, rồi bị đâm',
  sceneLocationK: 'Địa điểm',
  sceneLocationV: 'Biệt thự Nửa Đêm, Đà Lạt',
  sceneTodK: 'Giờ tử vong',
  sceneTodV: '23:30 – 23:45',
  sceneFoundK: 'Phát hiện',
  sceneFoundV: 'Trong phòng làm việc, lúc 23:50',
  sceneSuspectsK: 'Nghi phạm',
  sceneSuspectsV: '6 người',
  sceneTimeK: 'Thời gian của bạn',
  sceneTimeV: '20 phút',
  suspects6Label: '◆ 6 nghi phạm ◆',
  briefHandover: 'Đưa máy cho Thám tử A ▶',

  hoBegin: 'Bắt đầu điều tra ▶',
  hoPassTo: 'Chuyển điện thoại cho',
  hoPlayer1: 'NGƯỜI CHƠI 1',
  hoPlayer2: 'NGƯỜI CHƠI 2',
  detA: 'Thám tử A',
  detB: 'Thám tử B',
  hoSubA: 'Giữ kín manh mối của bạn. Đừng để đồng đội nhìn thấy màn hình.',
  hoSubB: 'Đến lượt bạn. Đồng đội đã điều tra xong.',
  hoRoleA: '🔬 Pháp y',
  hoRoleB: '💬 Thẩm vấn',
  hoDescA: 'Bạn giữ 6 manh mối từ VẬT CHỨNG thu được tại hiện trường.',
  hoDescB: 'Bạn giữ 6 manh mối từ LỜI KHAI CỦA NGHI PHẠM & bối cảnh.',

  investInstructions: 'Mở từng manh mối và <b>ghim vào người khiến bạn nghi ngờ</b>. Khoan nói gì đã.',
  investRoleA: 'THÁM TỬ A · PHÁP Y',
  investRoleB: 'THÁM TỬ B · THẨM VẤN',
  pinsWord: 'ghim',
  suspectsReview: '◆ Nghi phạm (xem lại) ◆',
  investDone: 'Điều tra xong ▶',
  cluePinLabel: '📍 Ghim vào những nghi phạm bạn đang nghi ngờ:',
  suspectTapHint: 'chạm để xem hồ sơ',

  boardTitle: 'Thảo luận',
  boardSub: 'Bảng chung',
  boardDiscuss: '<b>Giờ hãy nói.</b> Kể cho nhau những gì mình tìm được: mỗi người giữ một nửa sự thật.',
  boardReviewClues: '📂 Xem lại manh mối của tôi',
  boardPinCountLabel: '◆ Số ghim nghi ngờ ◆',
  boardActionHint: 'Chắc chưa? <b>Cả hai</b> phải gọi tên cùng một nghi phạm.',
  boardAccuse: '⚖️ Buộc tội',

  accuseTitle: 'Lời buộc tội',
  accuseSub: 'Cả hai phải chọn cùng một nghi phạm',
  accuseVoterA: 'Thám tử A đang chọn',
  accuseVoterB: 'Thám tử B đang chọn',
  accuseCancel: 'Hủy',
  accuseConfirm: 'Xác nhận',
  accuseAChosen:
    '<span style="color: var(--det-a)">THÁM TỬ A ĐÃ CHỌN</span> — chuyển điện thoại cho Thám tử B',

  disagreeTitle: 'Chưa thống nhất',
  disagreeSub: 'Hai bạn đã chọn hai nghi phạm khác nhau',
  disagreeAAccused: 'Thám tử A buộc tội',
  disagreeBAccused: 'Thám tử B buộc tội',
  disagreeNote: 'Hãy thuyết phục nhau. Chưa ai bị bắt cho đến khi <b>cả hai đồng ý</b>.',
  disagreeKeep: 'Tiếp tục thảo luận',

  roleTitle: 'Manh mối của ai?',
  roleSub: 'Chọn thám tử của bạn để xem riêng',
  roleADesc: 'Pháp y · vật chứng',
  roleBDesc: 'Thẩm vấn · lời khai & bối cảnh',
  roleCancel: 'Hủy',

  clueViewClose: '✕ Đóng',
  myCluesTitleA: '◆ Thám tử A · Pháp y ◆',
  myCluesTitleB: '◆ Thám tử B · Thẩm vấn ◆',

  sheetMotive: '🎯 Động cơ',
  sheetAlibi: '🕒 Ngoại phạm',
  sheetClose: 'Đóng',
  sheetDetAPins: 'Ghim của A',
  sheetDetBPins: 'Ghim của B',

  revealKillerLabel: '◆ Hung thủ ◆',
  revealLogicLabel: '◆ Chuỗi suy luận ◆',
  revealBack: 'Về màn hình đầu',
  revealPlayAgain: 'Chơi lại',

  verdictTimeUpWord: 'HẾT GIỜ',
  verdictTimeUpDesc: 'Hung thủ đã biến mất vào màn đêm. Các bạn đã không kịp đi đến kết luận.',
  verdictSolvedWord: 'PHÁ ÁN!',
  verdictSolvedDesc: 'Các bạn đã gọi đúng tên hung thủ. Công lý được thực thi!',
  verdictEscapedWord: 'HUNG THỦ TẨU THOÁT',
  verdictEscapedDesc:
    'Các bạn đã buộc tội <b>{name}</b> — nhầm người rồi.<br>Hung thủ thật sự đã cao chạy xa bay.',
  suspectUnknown: '???',
}
