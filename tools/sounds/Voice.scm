;;; The voice that speaks in the program: a calm woman, a little slower than everyday talk.

(voice_cmu_us_slt_arctic_hts)
(set! hts_engine_params (cons '("-r" 0.88) hts_engine_params))

;;; Names that are in no dictionary. A syllable is its sounds and whether it is stressed.
(define (pronounce word syllables) (lex.add.entry (list word nil syllables)))
(pronounce "kopari"   '(((k ow) 0) ((p aa) 1) ((r iy) 0)))
(pronounce "lumbrey"  '(((l ah m) 1) ((b r iy) 0)))
(pronounce "quenlow"  '(((k w eh n) 1) ((l ow) 0)))
(pronounce "tezzaro"  '(((t ax) 0) ((z aa) 1) ((r ow) 0)))
(pronounce "tolvanne" '(((t aa l) 0) ((v ae n) 1)))
(pronounce "velloro"  '(((v ax) 0) ((l ao) 1) ((r ow) 0)))

;;; Speaks a sentence into a file and prints where the wanted part of it begins and ends, in seconds.
;;; The part begins after `skipped` written words and is `count` written words long.
(define (speak file sentence skipped count)
  (let ((utterance (utt.synth (eval (list 'Utterance 'Text sentence)))) (start -1) (end 0) (index -1) (token nil))
    (mapcar
     (lambda (word)
       (let ((own (item.parent (item.relation word 'Token))))
         (if (not (equal? own token)) (set! index (+ index 1)))
         (set! token own)
         (if (and (>= index skipped) (< index (+ skipped count)))
             (begin
               (if (< start 0) (set! start (item.feat word "word_start")))
               (set! end (item.feat word "word_end"))))))
     (utt.relation.items utterance 'Word))
    (utt.save.wave utterance file 'riff)
    (format t "spoken %f %f\n" start end)))
