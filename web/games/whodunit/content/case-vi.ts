/*
 * Tells the same case in Vietnamese, with the keys and the structure that `CaseWords` demands of
 * every language. It goes through `theCase` just as the English words do, so the killer, the icons
 * and the order of suspects and clues can't differ between the two. What can differ is the
 * wording, and there the facts have to be kept level by hand: who was where, at what time, and
 * which clue proves it. The comparison of markup in the test covers the page texts, not the `<b>`
 * and `<br>` in this story and chain.
 */
import type { CaseWords } from './case.ts'

/**
 * Facts are put in local form rather than translated word for word: 11:20 PM becomes 23:20, ten
 * o'clock becomes 22:00, and SIZE 9 becomes CỠ 43, which the test looks for in both A1 and B2.
 * Clue ids in `chain` stay as they are, since they are keys and not words. Each step stands at the
 * same position as its English counterpart, because `theCase` numbers steps by position: the fifth
 * entry, on A4 and B4, is step 5 in both languages. The capitals in the clues mark the details
 * that two clues share or that the solution turns on, such as KẺ SỌC in A2 and B3.
 */
export const caseVi: CaseWords = {
  title: 'Biệt thự Nửa Đêm',
  suspects: {
    linh: {
      name: 'Bà Linh',
      role: 'Người vợ góa · 52 tuổi',
      motive: 'Ông vừa cho kiểm toán các khoản mua sắm của bà và sắp cắt hết thẻ.',
      alibi: 'Ngủ từ 22:00, đeo nút tai và bịt mắt bằng lụa.',
    },
    nam: {
      name: 'Nam',
      role: 'Con riêng của vợ · 27 tuổi',
      motive: 'Cha dượng đã bán chiếc mô tô của anh và gọi đó là một bài học cuộc đời.',
      alibi: 'Ở trong phòng chơi game suốt đêm.',
    },
    long: {
      name: 'Luật sư Long',
      role: 'Luật sư riêng · 45 tuổi',
      motive: 'Anh ta quản lý tiền của cả nhà, và thứ Hai này kiểm toán viên sẽ đến.',
      alibi: 'Ở dãy phòng khách, đọc hợp đồng để giải trí.',
    },
    bao: {
      name: 'Bếp trưởng Bảo',
      role: 'Bếp trưởng · 48 tuổi',
      motive: 'Nạn nhân từng xin ông tương cà, hai lần, ngay trước mặt khách.',
      alibi: 'Ở trong bếp đến nửa đêm để canh nồi súp.',
    },
    hai: {
      name: 'Bác sĩ Hải',
      role: 'Bác sĩ riêng · 58 tuổi',
      motive: 'Ông vay tiền để mở phòng khám, và phòng khám hóa ra là một chiếc du thuyền.',
      alibi: 'Đi Sài Gòn nghỉ cuối tuần, theo lời ông.',
    },
    mai: {
      name: 'Cô Mai',
      role: 'Gia sư riêng · 31 tuổi',
      motive: 'Cô bị nợ sáu tháng tiền dạy tiếng Pháp, còn ông thì mới học được một từ.',
      alibi: 'Chơi bài ở chòi bảo vệ, và thua.',
    },
  },
  clues: {
    A1: {
      title: 'Dấu chân bùn',
      type: 'Vật chứng · Lối vào',
      desc: 'CỠ 43, từ cửa sau ra nhà xe: đi XA KHỎI phòng làm việc. Mưa đã xóa mờ một nửa, mà mưa tạnh lúc 23:20. Không có dấu nào quay lại.',
    },
    A2: {
      title: 'Cửa sổ để ngỏ',
      type: 'Vật chứng · Cửa sổ',
      desc: 'Cửa sổ phòng làm việc được mở từ BÊN TRONG. Trên chốt còn vướng một mảnh vải xám KẺ SỌC: có người đã đi rất vội, và không còn nguyên vẹn.',
    },
    A3: {
      title: 'Sổ hẹn',
      type: 'Vật chứng · Tài liệu',
      desc: 'Dòng cuối cùng là cho tối nay, do chính tay nạn nhân viết: “23:30 – L. Mang SỔ SÁCH đến, đừng mang lý do.”',
    },
    A4: {
      title: 'Chai vang đỏ',
      type: 'Vật chứng · Hung khí',
      desc: 'Một chai, với lượng độc đủ cho cả một dàn nhạc nhỏ. Cổ chai đầy DẤU VÂN TAY của bếp trưởng Bảo, nhưng bột độc rơi vãi lại nằm ĐÈ LÊN chúng.',
    },
    A5: {
      title: 'Phòng làm việc',
      type: 'Vật chứng · Hiện trường',
      desc: 'Két sắt mở toang mà tiền mặt vẫn còn nguyên. Chỉ những tập hồ sơ ghi KIỂM TOÁN là biến mất. Ai lại giết người vì giấy tờ?',
    },
    A6: {
      title: 'Dao rọc thư',
      type: 'Vật chứng · Hung khí thứ hai',
      desc: 'Nó được đâm vào lưng SAU KHI ông đã chết, và cán dao đã được lau sạch. Một kẻ bình tĩnh muốn vụ này trông như một cơn giận.',
    },
    B1: {
      title: 'Giấc ngủ sớm',
      type: 'Lời khai · Lời nói dối',
      desc: 'Bà Linh nói bà ngủ từ 22:00. NÓI DỐI: từ 23:25 đến nửa đêm, bà ngồi ở cổng chia nhau một xô GÀ RÁN với anh giao hàng. Bà đã viết bốn cuốn sách dạy nấu món chay.',
    },
    B2: {
      title: 'Đôi giày của Nam',
      type: 'Lời khai · Trang phục',
      desc: 'Cô giúp việc: “Giày của cậu Nam lại đầy bùn. CỠ 43, cả nhà này không ai có bàn chân như thế, và đoán xem ai phải giặt.”',
    },
    B3: {
      title: 'Thay đồ lúc nửa đêm',
      type: 'Lời khai · Trang phục',
      desc: 'Người làm vườn: “Luật sư Long đến ăn tối trong bộ vest xám KẺ SỌC, cả nhà chỉ có một bộ như thế. Nửa đêm, anh ta đứng ở sảnh trong bộ đồ ĐÁNH GÔN. Trời thì tối om.”',
    },
    B4: {
      title: 'Lời của bếp trưởng',
      type: 'Lời khai · Chai rượu',
      desc: 'Bếp trưởng Bảo: “Tôi mở chai đó lúc 18:00 để nấu nước sốt. Ai cũng ăn nước sốt, và ai cũng CÒN SỐNG.” Ba phụ bếp thề rằng từ lúc đó ông không rời nồi súp nửa bước.',
    },
    B5: {
      title: 'Đêm đi chơi của bác sĩ',
      type: 'Lời khai · Ngoại phạm',
      desc: 'Lúc 23:40, bác sĩ Hải đứng chót một cuộc thi karaoke ở SÀI GÒN, cách đây 300 km, truyền hình trực tiếp. Ông thà làm nghi phạm còn hơn.',
    },
    B6: {
      title: 'Tiếng hét',
      type: 'Lời khai · Nhân chứng',
      desc: 'Bảo vệ ca đêm: “Cô Mai chơi bài thua tôi từ 22:00 đến 23:50. Rồi cô ấy mang TRÀ lên cho ông, và cửa chưa kịp đóng thì tôi đã nghe tiếng hét.”',
    },
  },
  story:
    'Suốt sáu năm, <b>luật sư Long</b> trông coi tiền bạc của gia đình, cho đến khi một phần không nhỏ dọn về ở với anh ta. Thứ Hai, kiểm toán viên sẽ nhận ra. Vì thế anh ta đến lúc 23:30 như được gọi, mang theo sổ sách và một chút gia vị cho chai vang.<br><br>Anh ta thêm con dao rọc thư để vụ án trông như một cuộc cãi vã trong nhà, gom các tập <b>hồ sơ kiểm toán</b> rồi ra bằng cửa sổ, thiếu đúng một mảnh vest. Ngoài nó ra, anh ta chỉ mang theo bộ đồ đánh gôn. Giờ anh ta xin được gặp luật sư; cả nhà không ai giới thiệu được ai.',
  chain: [
    'Bác sĩ Hải đang ở Sài Gòn, hát dở trên truyền hình (B5) → <b>loại</b>.',
    'Cô Mai ngồi ở bàn bài đến 23:50. Khi cô mang trà lên, ông đã chết rồi (B6) → <b>loại</b>.',
    'Dấu chân cỡ 43 là của Nam (A1, B2). Nhưng chúng đi xa khỏi phòng làm việc, trước lúc án mạng xảy ra, và không quay lại → <b>không phải đường đi của hung thủ</b>.',
    'Bà Linh nói dối về giấc ngủ, nhưng có người thấy bà ở cổng (B1) → <b>bà giấu bữa tối</b>, không giấu án mạng.',
    'Dấu vân tay của bếp trưởng Bảo có từ 18:00, khi rượu vẫn chỉ là rượu. Chất độc đến sau, nằm đè lên chúng (A4, B4) → <b>vô can</b>.',
    'Mảnh vải trên chốt cửa là từ bộ vest của luật sư Long (A2, B3), và các tập hồ sơ biến mất chính là thứ kiểm toán viên sẽ đọc hôm thứ Hai (A5) → <b>hung thủ</b>.',
    'Nạn nhân chờ “L.” lúc 23:30 (A3). Linh đang ở cổng, vậy đó là <b>Long</b>.',
  ],
}
